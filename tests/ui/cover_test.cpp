// The cover over every change of scene, and the scene that begins anew behind it.
#include "engine/ui/canvas_group.h"
#include "engine/ui/label.h"
#include "engine/ui/ui_rect.h"
#include "tests/core/game_world.h"
#include "ui/loading_screen.h"
#include "ui/scene_reloader.h"

namespace {

int builds;

class Covers : public GameWorld {
protected:
    Covers() {
        builds = 0;
        Scene::Define("Covered", {[] { ++builds; }});
        Scene::Load("Covered");
        Frames(1);
        auto object = SceneObject::Create("Cover");
        object->SetActive(false);
        object->Add<CanvasGroup>();
        cover = object->Add<LoadingScreen>();
        cover->loadingScreens = {SceneObject::Create("Start", object), SceneObject::Create("Between", object)};
        auto text = SceneObject::Create("Text", object);
        text->Add<UiRect>();
        cover->loadingText = text->Add<Label>();
        object->SetActive(true);
        reloader = SceneObject::Create("Reloader")->Add<SceneReloader>();
    }

    Ref<LoadingScreen> cover;
    Ref<SceneReloader> reloader;
};

TEST_F(Covers, AreUpFromTheFirstFrame) {
    EXPECT_TRUE(cover->IsOpen);
    EXPECT_EQ(cover->canvasGroup->opacity, 1);
    EXPECT_TRUE(cover->loadingScreens[0]->IsActive());
    EXPECT_FALSE(cover->loadingScreens[1]->IsActive());

    cover->Close();
    Frames(2, 0.3);
    EXPECT_FALSE(cover->IsOpen);
    EXPECT_FALSE(cover->canvasGroup->blocksInput);
}

TEST_F(Covers, TurnBackHalfwayWithoutAJump) {
    cover->Close();
    Frames(2, 0.3);
    cover->Open([] { FAIL() << "it never got there"; }, false, true, 1);
    Frames(10, 0.02);
    float halfway = cover->canvasGroup->opacity;
    EXPECT_GT(halfway, 0.2f);
    cover->Close();
    Frames(1, 0.001);
    EXPECT_NEAR(cover->canvasGroup->opacity, halfway, 0.05f);
    Frames(40, 0.02);
    EXPECT_EQ(cover->canvasGroup->opacity, 0);
}

TEST_F(Covers, HideOneNewBeginningAtATime) {
    int told = 0;
    Time::SetScale(0);  // a battle may have stopped the world
    reloader->RestartActiveScene([&] { ++told; });
    reloader->RestartActiveScene([] { FAIL() << "this one was too late"; });
    EXPECT_EQ(builds, 1);
    Frames(60, 0.02);
    EXPECT_EQ(builds, 2);
    EXPECT_EQ(told, 1);
    EXPECT_TRUE(cover->IsOpen) << "the new scene takes it away";
    EXPECT_EQ(cover->loadingText->Text().substr(0, 7), "Loading");

    reloader->RestartActiveScene();
    Frames(60, 0.02);
    EXPECT_EQ(builds, 3);
}

}  // namespace
