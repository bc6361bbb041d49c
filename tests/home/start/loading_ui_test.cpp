#include "home/start/loading_ui.h"

#include "engine/math/random.h"
#include "tests/engine/object/world.h"

namespace {

class LoadingBar : public WorldTest {
protected:
    LoadingBar() {
        auto screen = SceneObject::Create("Start");
        ui = screen->Add<LoadingUI>();
        ui->castleFill = Part("Bar")->Add<Slider>();
        ui->percentTxt = Part("Percent")->Add<Label>();
        ui->statusTxt = Part("Status")->Add<Label>();
    }
    static Ref<SceneObject> Part(const char* name) {
        auto part = SceneObject::Create(name);
        part->Add<UiRect>();
        return part;
    }

    Ref<LoadingUI> ui;
};

TEST_F(LoadingBar, ShowsHowFarItIs) {
    struct Case {
        void (LoadingUI::*tell)(float);
        float share;
        const char* shown;
    };
    for (auto [tell, share, shown] :
         {Case{&LoadingUI::UpdateProgress01, 0.125f, "12%"}, Case{&LoadingUI::UpdateProgress01, 0.375f, "38%"},
          Case{&LoadingUI::UpdateRealProgress01, 0.5f, "20%"}, Case{&LoadingUI::UpdateRealProgress01, 2, "40%"}}) {
        ((*ui).*tell)(share);
        EXPECT_EQ(ui->percentTxt->Text(), shown);
    }
}

TEST_F(LoadingBar, RunsOnByItselfWhereNobodyKnowsTheEnd) {
    ui->UpdateRealProgress01(1);
    ui->StartFakeFinish();
    float last = ui->castleFill->Value();
    EXPECT_FLOAT_EQ(last, 0.4f);
    int halts = 0;
    for (int i = 0; i < 180; ++i) {
        Frames(1, 1 / 60.);
        EXPECT_GE(ui->castleFill->Value(), last);
        halts += ui->castleFill->Value() == last;
        last = ui->castleFill->Value();
    }
    EXPECT_GT(halts, 2);
    Frames(600, 1 / 60.);
    EXPECT_EQ(ui->percentTxt->Text(), "100%");
    // Once, and never against better knowledge.
    ui->UpdateProgress01(0.7f);
    ui->StartFakeFinish();
    Frames(10, 0.1);
    EXPECT_EQ(ui->percentTxt->Text(), "70%");
}

TEST_F(LoadingBar, SaysWhatIsGoingOn) {
    struct Case {
        void (LoadingUI::*show)();
        const char* words;
    };
    for (auto [show, words] : {Case{&LoadingUI::ShowConnecting, "Connecting.."},
                               {&LoadingUI::ShowLoggingIn, "Logging in.."},
                               {&LoadingUI::ShowLoginSuccessful, "You are logged in!"},
                               {&LoadingUI::ShowLinkingAccount, "Linking your account.."},
                               {&LoadingUI::ShowLinkingEmail, "Linking your e-mail.."},
                               {&LoadingUI::ShowLinkingGameCenter, "Linking your player profile.."},
                               {&LoadingUI::ShowLinkingGooglePlay, "Linking your store account.."},
                               {&LoadingUI::ShowSyncingData, "Syncing your progress.."},
                               {&LoadingUI::ShowLoading, "Loading.."}}) {
        ((*ui).*show)();
        Frames(5, 0.1);
        EXPECT_EQ(ui->statusTxt->Text(), words);
    }
}

}  // namespace
