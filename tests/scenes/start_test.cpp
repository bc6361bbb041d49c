// From the first picture to the menu, and what the player finds there again.
#include <sqlite3.h>

#include "core/localization/localization.h"
#include "engine/net/web.h"
#include "home/shell/settings_panel.h"
#include "home/shell/toast.h"
#include "home/start/bootstrap.h"
#include "home/start/save_warning.h"
#include "player/career/game_controller.h"
#include "player/purse/currency_controller.h"
#include "tests/scenes/game_scene.h"
#include "tests/scenes/started_game.h"
#include "ui/panel_controller.h"
#include "ui/pause_menu_controller.h"
#include "ui/tap_beside.h"

using Quillon::Distribution::Localization;

namespace {

TEST_F(StartScreen, LeadsToTheMenu) {
    KeepShot("start");
    ASSERT_TRUE(PlayToMenu());
    EXPECT_TRUE(Mistvale::GameDataManager::Instance()->IsInit());
    Play(0.1);
    KeepShot("menu");
    Play(3);  // and the start screen is forgotten
    KeepShot("menu");
    EXPECT_LT(Texture::Memory(), 150u << 20);
}

TEST_F(StartScreen, OffersAnotherTryWhenTheCloudFails) {
    service.SetFault(StandIn::Fault::ServerError);
    Ref<Bootstrap> boot = SceneObject::Find<Bootstrap>();
    ASSERT_TRUE(PlayUntil([&] { return boot->bootButton->IsActive(); }));
    KeepShot("start_failed");
    service.SetFault(StandIn::Fault::None);
    Tap({0, 0});
    EXPECT_TRUE(PlayToMenu());
}

// Only a way on that is there is named.
TEST_F(StartScreen, ExplainsASaveThatWasTamperedWith) {
    ASSERT_TRUE(PlayUntil([] { return Mistvale::GameDataManager::Instance()->IsInit(); }));
    const auto player = Mistvale::GameDataManager::Instance()->player;
    Web::Finish(1);
    service.ForgetFiles();
    const auto spoil = [&]() -> Task<> {
        co_await Mistvale::CloudStorage::Save(player, "CloudGameComputeDataV2", R"({"data":"{}","signature":"x"})");
    };
    const Task<> spoiling = spoil();
    Web::Finish(1);
    Frame::Reset();
    Preferences::CloseDevice();
    RestartProcess();
    Scene::Load("BootScene");
    Play(0.1);
    Ref<Bootstrap> boot = SceneObject::Find<Bootstrap>();
    ASSERT_TRUE(PlayUntil([&] { return boot->dataUnsecurityPanel->IsActive(); }));
    EXPECT_FALSE(boot->bootButton->IsActive());
    KeepShot("start_blocked");
    Tap({370, -166});
    Play(0.3);
    KeepShot("start_blocked_help");
    EXPECT_EQ(SceneObject::Find<Toast>()->text->Text(),
              "Your player ID is copied. Keep it: it's how your save is found.");

    Tap({-370, -166});  // a new beginning ends the game
    Application::Close();
    Preferences::CloseDevice();
    RestartProcess();
    Application::Start({.mode = Gpu::Mode::Offscreen, .size = {1600, 800}});
    Scene::Load("BootScene");
    Play(0.1);
    EXPECT_TRUE(PlayToMenu());
    EXPECT_NE(Mistvale::GameDataManager::Instance()->player.openId, player.openId);
}

TEST_F(StartScreen, TellsWhenNothingIsSaved) {
    ASSERT_TRUE(PlayToMenu());
    const auto warning = SceneObject::Find<SaveWarning>();
    sqlite3* other = nullptr;
    sqlite3_open((Paths::UserData() / "preferences.db").c_str(), &other);
    ASSERT_EQ(sqlite3_exec(other, "BEGIN IMMEDIATE", nullptr, nullptr, nullptr), SQLITE_OK);
    CurrencyController::Instance()->ChangeAmount(CurrencyType::Coin, 250, PlacementType::Quest_Reward);
    Play(0.5);
    EXPECT_FALSE(warning->plate->IsActive());
    Play(1);
    EXPECT_TRUE(warning->plate->IsActive());
    KeepShot("nothing_is_saved");
    EXPECT_EQ(TakeErrors().size(), 1u);
    Localization::ForceLanguage("DE");
    EXPECT_EQ(warning->plate->GetInChildren<Label>()->Text(), "Es wird nichts gespeichert! Ist die Festplatte voll?");
    Localization::ForceLanguage("");
    sqlite3_close(other);
    Play(0.1);
    EXPECT_FALSE(warning->plate->IsActive());
}

TEST_F(StartScreen, RemembersWhatThePlayerSwitchesOff) {
    ASSERT_TRUE(PlayToMenu());
    Tap({984, 452});
    auto settings = PanelController::Instance()->GetPanel<SettingsPanel>();
    EXPECT_TRUE(settings->isOpen);
    Settle();
    KeepShot("settings");
    RunningGame::Press(settings->music.on->Parent());
    EXPECT_FALSE(settings->music.isOn);
    EXPECT_TRUE(settings->sfx.isOn);
    KeepShot("settings_music_off");
    RunningGame::Press(settings->backButton);
    EXPECT_FALSE(settings->isOpen);

    Scene::Load("MainScene");
    Play(0.1);
    EXPECT_FALSE(PauseMenuController::Instance()->GetMusicEnabled());
    EXPECT_TRUE(PauseMenuController::Instance()->GetSoundEnabled());
}

// Until now it went with them: then it comes back with them, too.
TEST_F(StartScreen, KeepsItsMusicWhenSoundsAreSwitchedOff) {
    ASSERT_TRUE(PlayToMenu());
    const auto device = PauseMenuController::Instance();
    device->ToggleSFX(false);
    auto settings = PanelController::Instance()->GetPanel<SettingsPanel>();
    for (const bool areOn : {true, false}) {
        settings->Open();
        Settle();
        RunningGame::Press(settings->sfx.on->Parent());
        EXPECT_EQ(device->GetSoundEnabled(), areOn);
        EXPECT_TRUE(device->GetMusicEnabled());
        settings->Close();
        Settle();
    }
}

TEST_F(StartScreen, FindsEverythingAgainAfterARestart) {
    ASSERT_TRUE(PlayToMenu());
    CurrencyController::Instance()->ChangeAmount(CurrencyType::Coin, 250, PlacementType::Quest_Reward);
    GameController::Instance()->ApplyNameChangeLocally("Brunhilde");
    Play(0.1);
    Application::onPaused(true);
    Web::Finish(1);

    for (bool isDamaged : {false, true}) {
        Frame::Reset();
        Preferences::CloseDevice();
        RestartProcess();
        if (isDamaged) WriteFile(Paths::UserData() / "preferences.db", "no database");
        Scene::Load("BootScene");
        Play(0.1);
        ASSERT_TRUE(PlayToMenu());
        EXPECT_EQ(CurrencyController::Instance()->GetAmount(CurrencyType::Coin), 250);
        EXPECT_EQ(GameController::Instance()->GetPlayerName(), "Brunhilde");
        EXPECT_EQ(TakeErrors().size(), isDamaged ? 1u : 0u);
    }
}

// Behind the cover that opens there is the menu, and none of the other screens on its way out.
TEST_F(StartScreen, UncoversTheMenuAlone) {
    auto menu = [] { return SceneObject::Find<MenuPanel>(); };
    ASSERT_TRUE(PlayUntil([] { return Mistvale::GameDataManager::Instance()->IsInit(); }));
    SaveController::Instance()->Save("GameElementTutorialIndex", false, 3);
    ASSERT_TRUE(PlayUntil([&] { return menu() && menu()->isOpen; }));
    for (auto panel : SceneObject::FindAll<UIPanel::Panel>()) {
        bool isOnItsWay = !panel->isOpen && !panel->alwaysOpen && panel->canvasGroup;
        EXPECT_EQ(isOnItsWay ? panel->canvasGroup->opacity : 0, 0) << panel->Object()->name;
    }
}

struct Shape {
    const char* name;
    Vec2 size;
};

class EveryShape : public StartScreen, public testing::WithParamInterface<Shape> {
protected:
    EveryShape() : StartScreen(GetParam().size) {}
};

TEST_P(EveryShape, ShowsTheWholePanelAndEveryButton) {
    Vec2 size = GetParam().size;
    KeepShot(std::string("start_") + GetParam().name);
    ASSERT_TRUE(PlayToMenu());
    KeepShot(std::string("menu_") + GetParam().name);
    auto buttons = SceneObject::FindAll<Button>();
    ASSERT_GE(buttons.size(), 3u);
    PanelController::Instance()->OpenSinglePanel<SettingsPanel>();
    Settle();
    KeepShot(std::string("settings_") + GetParam().name);
    for (Ref<Button> button : SceneObject::FindAll<Button>()) {
        if (button->Get<TapBeside>()) continue;
        for (Vec3 corner : button->Get<UiRect>()->WorldCorners())
            EXPECT_TRUE(corner.x >= 0 && corner.x <= size.x && corner.y >= 0 && corner.y <= size.y)
                << button->Object()->name;
    }
    // The picture behind leaves no gap.
    Image seen = Gpu::Capture();
    for (int x : {0, seen.width - 1})
        for (int y : {0, seen.height - 1}) EXPECT_NE(seen.At(x, y), Color32(0, 0, 0));
}

INSTANTIATE_TEST_SUITE_P(Screens, EveryShape,
                         testing::Values(Shape{"4_3", {1200, 900}}, Shape{"2_1", {1600, 800}},
                                         Shape{"21_9", {1680, 720}}),
                         [](const auto& info) { return std::string("Of") + info.param.name; });

}  // namespace
