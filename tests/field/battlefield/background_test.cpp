#include <gmock/gmock.h>

#include "field/battlefield/layer_repeat_mask_cache.h"
#include "field/battlefield/parallax_background_controller.h"
#include "field/battlefield/parallax_background_material_driver.h"
#include "tests/engine/object/world.h"

namespace {

std::vector<int> Copies(int gapMin, int gapMax, int seed, int width) {
    std::vector<Color32> row(static_cast<size_t>(width));
    LayerRepeatMaskCache::FillMask(row, gapMin, gapMax, seed, width);
    std::vector<int> copies;
    for (int i = 0; i < width; ++i)
        if (row[size_t(i)].r == 255) copies.push_back(i);
    return copies;
}

TEST(RepeatMask, LeavesGapsBetweenTheCopies) {
    using testing::ElementsAre;
    EXPECT_THAT(Copies(3, 3, 1, 16), ElementsAre(0, 4, 8, 12));
    EXPECT_THAT(Copies(2, 2, 1, 8), ElementsAre(0, 3));  // one at 6 would stand too near to the next round's first
    EXPECT_THAT(Copies(5, 5, 1, 1), ElementsAre(0));
    EXPECT_EQ(Copies(0, 0, 1, 20).size(), 20u);
    EXPECT_EQ(Copies(-4, 2, 9, 256), Copies(2, 0, 9, 256));
    EXPECT_NE(Copies(2, 5, 7, 256), Copies(2, 5, 8, 256));
    auto copies = Copies(2, 5, 7, 256);
    for (size_t i = 1; i < copies.size(); ++i)
        EXPECT_TRUE(copies[i] - copies[i - 1] >= 3 && copies[i] - copies[i - 1] <= 6);
    EXPECT_LT(copies.back(), 254);
}

TEST(RepeatMask, IsSharedByEqualSettings) {
    std::vector<ArenaBackgroundLayer> one(2), other(10);
    for (auto* layers : {&one, &other}) {
        (*layers)[1].repeatEnabled = true;
        (*layers)[1].repeatGapMax = 3;
    }
    other[0].repeatSeed = 5;  // doesn't repeat
    EXPECT_EQ(LayerRepeatMaskCache::GetAtlas(one, 256), LayerRepeatMaskCache::GetAtlas(other, 256));
    EXPECT_EQ(LayerRepeatMaskCache::GetAtlas({}, 0), LayerRepeatMaskCache::GetWhiteAtlas(1));
    EXPECT_NE(LayerRepeatMaskCache::GetAtlas(one, 256), LayerRepeatMaskCache::GetWhiteAtlas(256));
}

class Backgrounds : public WorldTest {
protected:
    Backgrounds() {
        sheet = SceneObject::Create("Background")->Add<SpriteRenderer>();
        background = sheet->Object()->Add<ParallaxBackgroundController>();
        background->Init();
        look->layers.resize(3);
        look->layers[2].scale = 4;
        look->mainMenuYOffsetWorld = 0.5f;
        look->battleYOffsetWorld = 2;
    }
    float Value(const char* name) { return sheet->Overrides().GetFloat(name); }

    Ref<SpriteRenderer> sheet;
    Ref<ParallaxBackgroundController> background;
    std::shared_ptr<ArenaBackgroundSO> look = std::make_shared<ArenaBackgroundSO>();
};

TEST_F(Backgrounds, ShowUpToEightLayersAndForgetFormerOnes) {
    auto rich = std::make_shared<ArenaBackgroundSO>(*look);
    rich->layers.resize(10, rich->layers[2]);
    background->ApplyBackground(rich, true);
    EXPECT_EQ(Value("_LayerCount"), 8);
    EXPECT_EQ(Value("_LayerScale7"), 4);
    EXPECT_EQ(Value("_GlobalOffsetY"), 2);

    background->ApplyBackground(look);
    EXPECT_EQ(Value("_LayerCount"), 3);
    EXPECT_EQ(Value("_LayerScale2"), 4);
    EXPECT_EQ(Value("_LayerScale7"), 1);
    EXPECT_EQ(Value("_GlobalOffsetY"), 0.5f);
    background->ApplyBackground(nullptr);
    EXPECT_EQ(Value("_LayerCount"), 0);
}

TEST_F(Backgrounds, HandTheirValuesToTheSharedMaterial) {
    sheet->material = std::make_shared<Material>(nullptr);
    background->ApplyBackground(look);
    background->SetBaseY(-3);
    background->dontUpdateInPlayMode = true;
    Frames(1);
    EXPECT_EQ(sheet->material->GetFloat("_LayerScale2"), 4);
    EXPECT_EQ(background->GetBaseY(), -3);
    background->SetBaseY(5);
    EXPECT_EQ(sheet->material->GetFloat("_LayerBaseY"), 5);
    EXPECT_FALSE(sheet->Overrides().Has("_LayerBaseY"));
}

TEST_F(Backgrounds, KnowTheWayOfTheCamera) {
    auto camera = SceneObject::Create("Camera")->Add<Camera>();
    camera->Object()->tag = "MainCamera";
    camera->Place().SetPosition({4, 0});
    auto driver = sheet->Object()->Add<ParallaxBackgroundMaterialDriver>();
    camera->Place().SetPosition({9, 0});
    Frames(1);
    EXPECT_EQ(driver->GetReferenceX(), 4);
    EXPECT_EQ(Value("_CameraX"), -9);
}

}  // namespace
