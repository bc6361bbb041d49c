#include "core/localization/localization.h"
#include "core/localization/translator.h"
#include "engine/base/class_state.h"
#include "tests/scenes/player.h"
#include "ui/dynamic_canvas_scaler.h"
#include "ui/pop_up.h"
#include "ui/sprite_capture_util.h"

using namespace Quillon::Distribution;

// Fingers on a real screen: a pop-up in front of a button.
class Screens : public PlayerTest {
protected:
    struct Counter : Component {
        int taps = 0;
        void Tap() { ++taps; }
    };

    Screens() {
        canvas->Add<UiRect>();
        canvas->Add<Canvas>();
        counter = canvas->Add<Counter>();
        behind = MakeButton(canvas, {500, 300}, Color(0.3f, 0.6f, 0.9f, 1));
        behind->onClick.Add(counter, &Counter::Tap);

        auto window = Make(canvas, {}, {1400, 800});
        window->Add<ImageView>()->SetColor(Color(0.95f, 0.9f, 0.8f, 1));
        popUp = window->Add<PopUp>();
        popUp->closeButton = MakeButton(window, {300, 120}, Color(0.9f, 0.4f, 0.3f, 1));
        auto text = Make(window, {0, 250}, {1200, 120});
        text->Add<Label>()->Change([](TextFormat& format) { format.color = Color::Black(); });
        text->Add<Translator>()->key = "bootstrap_syncing_data";
        window->SetActive(false);
    }
    ~Screens() override { RestartProcess(); }

    static Ref<SceneObject> Make(Ref<SceneObject> parent, Vec2 at, Vec2 size) {
        auto object = SceneObject::Create("Element", parent);
        auto rect = object->Add<UiRect>();
        rect->SetSize(size);
        rect->SetAnchoredPosition(at);
        return object;
    }
    static Ref<Tessaro::Button> MakeButton(Ref<SceneObject> parent, Vec2 size, Color color) {
        auto object = Make(parent, {}, size);
        object->Add<ImageView>()->SetColor(color);
        return object->Add<Tessaro::Button>();
    }

    Ref<SceneObject> canvas = SceneObject::Create("Screen");
    Ref<Counter> counter;
    Ref<Tessaro::Button> behind;
    Ref<PopUp> popUp;
};

TEST_F(Screens, APopUpKeepsTouchesFromWhatLiesBehind) {
    Localization::ForceLanguage("ZH-CN");
    Tap({0, 0});
    EXPECT_EQ(counter->taps, 1);

    popUp->Open();
    Play(0.3);
    KeepShot("pop_up");
    Tap({0, 0});
    Play(0.3);
    EXPECT_FALSE(popUp->Object()->IsActive());
    EXPECT_EQ(counter->taps, 1);
    Tap({0, 0});
    EXPECT_EQ(counter->taps, 2);
}

TEST_F(Screens, UprightCanvasesGrowOnShortScreens) {
    struct Case {
        Vec2 screen;
        float height;
    };
    for (Case c : {Case{{1080, 1440}, 2560}, {{1440, 1080}, 2560}, {{1080, 1920}, 1920}, {{1080, 2400}, 1920}}) {
        Canvas::SetScreenSize(c.screen);
        auto upright = SceneObject::Create("Upright");
        upright->Add<UiRect>();
        upright->Add<Canvas>();
        upright->Add<DynamicCanvasScaler>();
        EXPECT_EQ(upright->Get<Canvas>()->reference, (Vec2{1080, c.height}));
        Destroy(upright);
    }
}

TEST_F(Screens, CamerasCanTakePictures) {
    auto camera = SceneObject::Create("Camera")->Add<Camera>();
    camera->background = Color::Hex(0x336699);
    auto target = std::make_shared<Texture>(64, 32, Texture::Format::Bytes);
    auto picture = SpriteCaptureUtil::CaptureSpriteFromCamera(camera, target, 16);
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->Size(), (Vec2{4, 2}));
    EXPECT_EQ(picture->texture->Capture().At(5, 5), Color32(0x33, 0x66, 0x99));
    EXPECT_EQ(camera->target, nullptr);

    EXPECT_FALSE(SpriteCaptureUtil::CaptureSpriteFromCamera(nullptr, target, 16));
    EXPECT_EQ(TakeErrors().size(), 1u);
}
