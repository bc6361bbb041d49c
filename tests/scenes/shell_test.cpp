// The frame of the menu: its top bar, the rewards that fly to it, settings and languages.
#include "core/game_settings.h"
#include "core/localization/localization.h"
#include "engine/draw/camera.h"
#include "engine/ui/label.h"
#include "home/retention/local_notification_controller.h"
#include "home/retention/profile/profile_info_panel.h"
#include "home/shell/currency_particle_panel.h"
#include "home/shell/settings_language_handler.h"
#include "home/shell/settings_panel.h"
#include "home/shell/toast.h"
#include "home/shell/top_bar_panel.h"
#include "player/career/game_controller.h"
#include "player/purse/currency_controller.h"
#include "sdk/desktop_implementation.h"
#include "sdk/mv.h"
#include "tests/scenes/started_game.h"
#include "ui/panel_controller.h"
#include "ui/pause_menu_controller.h"

namespace {

class Shell : public StartScreen {
protected:
    static Ref<PanelController> Panels() { return PanelController::Instance(); }
    static Ref<TopBarPanel> Bar() { return Panels()->GetPanel<TopBarPanel>(); }
};

TEST_F(Shell, RewardsFlyToTheirCounter) {
    ASSERT_TRUE(PlayToMenu());
    Settle();
    auto currencies = CurrencyController::Instance();
    currencies->ChangeAmount(CurrencyType::Coin, 1200, PlacementType::None);
    Settle();
    EXPECT_EQ(Bar()->GetCurrencyEntry(CurrencyType::Coin)->currentValue, 1200);

    currencies->ChangeAmount(CurrencyType::Coin, 340, PlacementType::Quest_Reward, true, "quest");
    auto flights = Panels()->GetPanel<CurrencyParticlePanel>();
    flights->PlayParticle(CurrencyType::Coin, flights->Place().Position(), "quest");
    for (int i = 1; i <= 5; ++i) {
        Application::RunFrames(7, 0.05);
        KeepShot("reward_flight_" + std::to_string(i));
        bool hasLanded = i > 1;
        if (!hasLanded) {
            EXPECT_EQ(Bar()->GetCurrencyEntry(CurrencyType::Coin)->currentValue, 1200);
        }
    }
    Settle();
    EXPECT_EQ(Bar()->GetCurrencyEntry(CurrencyType::Coin)->currentValue, 1540);
}

TEST_F(Shell, ALongNumberStaysInItsFieldWhileItCounts) {
    ASSERT_TRUE(PlayToMenu());
    Settle();
    const Ref<Label> number = Bar()->GetCurrencyEntry(CurrencyType::Coin)->currencyField;
    for (auto [coins, grows] : {std::pair{900, true}, {5000000, false}}) {
        CurrencyController::Instance()->ChangeAmount(CurrencyType::Coin, coins, PlacementType::None);
        float largest = 1;
        for (int i = 0; i < 30; ++i) {
            Play(1 / 60.);
            const float scale = number->Place().LocalScale().x;
            EXPECT_LE(number->Layout().size.x * scale, number->Get<UiRect>()->Size().x * 1.1f) << coins;
            if (scale > largest) KeepShot("purse_counts_" + std::to_string(coins));
            largest = std::max(largest, scale);
        }
        EXPECT_EQ(largest > 1.2f, grows) << coins;
        Settle();
    }
}

TEST_F(Shell, ANumberThatHasGrownStaysLargeWhenMoreComes) {
    ASSERT_TRUE(PlayToMenu());
    Settle();
    const Ref<SceneObject> number = Bar()->GetCurrencyEntry(CurrencyType::Coin)->currencyField->Object();
    float before = 1;
    for (int more = 0; more < 3; ++more) {
        CurrencyController::Instance()->ChangeAmount(CurrencyType::Coin, 10, PlacementType::None);
        Play(0.05);
        EXPECT_GT(number->transform.LocalScale().x, before) << more;
        before = number->transform.LocalScale().x;
    }
    Settle();
    EXPECT_EQ(number->transform.LocalScale(), Vec3::One());
}

TEST_F(Shell, TheTopBarShowsWhatEachScreenSpends) {
    ASSERT_TRUE(PlayToMenu());
    Settle();
    auto shows = [&](CurrencyType type) { return Bar()->GetCurrencyIconRect(type) != nullptr; };
    EXPECT_TRUE(shows(CurrencyType::Wood));
    Bar()->SetCurrencySetup(CurrencySetupType::Units);
    EXPECT_FALSE(shows(CurrencyType::Wood));
    Bar()->SetCurrencySetup(CurrencySetupType::ChestOpening);
    Play(0.1);
    KeepShot("top_bar_chests");
    EXPECT_TRUE(shows(CurrencyType::WildCard));
}

TEST_F(Shell, TheWayHomeSlidesIn) {
    ASSERT_TRUE(PlayToMenu());
    const auto home = Bar()->homeButton->Get<UiRect>();
    for (const char* time : {"first", "second"}) {
        Panels()->GetPanel<MenuPanel>()->OnUnitsButtonClicked();
        EXPECT_EQ(home->AnchoredPosition().x, 400) << time;
        Settle();
        EXPECT_EQ(home->AnchoredPosition().x, 0) << time;
        Bar()->OnHomeClicked();
        Settle();
    }
}

TEST_F(Shell, SettingsUnrollAndOfferLanguages) {
    ASSERT_TRUE(PlayToMenu());
    Settle();
    auto settings = Panels()->GetPanel<SettingsPanel>();
    Panels()->OpenSinglePanel(settings);
    EXPECT_EQ(settings->windowRect->Size().x, 0);
    Settle();
    EXPECT_NEAR(settings->windowRect->Size().x, 880, 0.1);
    KeepShot("settings_panel");

    bool was = PauseMenuController::Instance()->GetVibrationsEnabled();
    settings->ToggleVibration();
    EXPECT_NE(PauseMenuController::Instance()->GetVibrationsEnabled(), was);

    Tap({0, -382});
    Application::RunFrames(6, 0.05);
    KeepShot("languages");
}

TEST_F(Shell, AnotherLanguageBeginsTheMenuAnew) {
    ASSERT_TRUE(PlayToMenu());
    Panels()->OpenSinglePanel<SettingsPanel>();
    Settle();
    Panels()->GetPanel<SettingsPanel>()->languageButtonGO->Get<Button>()->OnClicked({});
    const auto languages = SceneObject::Find<SettingsLanguageHandler>();
    const auto cards = languages->languageButtonParent->GetAllInChildren<LanguageButton>();
    (*std::ranges::find(cards, "DE", &LanguageButton::languageCode))->button->OnClicked({});
    languages->switchButton->OnClicked({});
    ASSERT_TRUE(PlayUntil([&] { return !languages && SceneObject::Find<MenuPanel>(); }));
    Settle();
    KeepShot("menu_in_german");
    EXPECT_EQ(Quillon::Distribution::Localization::LanguageCode(), "DE");
    EXPECT_EQ(Preferences::Device().GetString("AppLanguage"), "DE") << "the next start has forgotten it";
}

// Whoever installs what shows them finds them switched on.
TEST_F(Shell, SettingsTellWhetherTheDesktopShowsReminders) {
    ASSERT_TRUE(PlayToMenu());
    auto& desktop = LocalNotificationController::desktop;
    const auto usual = desktop;
    for (const bool isAble : {false, true}) {
        desktop.isAvailable = [=] { return isAble; };
        LocalNotificationController::Instance()->RequestAuthorization({});  // as at each start
        auto settings = Panels()->GetPanel<SettingsPanel>();
        settings->Open();
        EXPECT_EQ(settings->notifications.isOn, isAble);
        if (!isAble) settings->ToggleNotifications();
        EXPECT_EQ(settings->notifications.isOn, isAble);
        settings->Close();
    }
    desktop = usual;
}

TEST_F(Shell, SettingsLeadToTheProfile) {
    ASSERT_TRUE(PlayToMenu());
    auto settings = Panels()->GetPanel<SettingsPanel>();
    Panels()->OpenSinglePanel(settings);
    Settle();
    settings->profileButtonGO->Get<Button>()->OnClicked({});
    Settle();
    EXPECT_TRUE(Panels()->GetPanel<ProfileInfoPanel>()->isOpen);
    EXPECT_FALSE(settings->Object()->IsActive());
}

// Whoever needs help is told where to write, and has at hand who they are.
TEST_F(Shell, SettingsLeadToHelp) {
    using Mistvale::Impl::DesktopImplementation;
    ASSERT_TRUE(PlayToMenu());
    Settle();
    std::string copied, opened;
    DesktopImplementation::setClipboard = [&](const std::string& text) { copied = text; };
    DesktopImplementation::openPage = [&](const std::string& address) { opened = address; };
    Panels()->OpenSinglePanel<SettingsPanel>();
    Settle();
    Tap({342, 408});
    KeepShot("settings_help");
    EXPECT_EQ(copied, Mistvale::MV::Player().openId);
    EXPECT_EQ(SceneObject::Find<Toast>()->text->Text(),
              "Your player ID is copied. Keep it: it's how your save is found.");
    for (const bool hasPage : {false, true}) {
        Ravelok::GeneralSettings::Install({{}, hasPage, "https://help.invalid/"});
        Tap({342, 408});
        EXPECT_TRUE(SceneObject::Find<Toast>()->text->Text().ends_with("https://help.invalid/"));
        EXPECT_EQ(opened, hasPage ? "https://help.invalid/" : "");
    }
    DesktopImplementation::setClipboard = DesktopImplementation::openPage = {};
}

TEST_F(Shell, EscapeLeavesTheTopmostWindow) {
    ASSERT_TRUE(PlayToMenu());
    Settle();
    const auto press = [] {
        Input::TellKey(Key::Escape, true);
        Frames(1);
        Input::TellKey(Key::Escape, false);
        Settle();
    };
    auto settings = Panels()->GetPanel<SettingsPanel>();
    auto profile = Panels()->GetPanel<ProfileInfoPanel>();
    Panels()->SetActivePanels({typeid(ProfileInfoPanel)});
    profile->OpenIconSelection();
    Settle();
    press();
    EXPECT_TRUE(profile->isOpen) << "only the choice of a face has gone";
    press();
    EXPECT_FALSE(profile->isOpen || settings->isOpen);
    press();
    EXPECT_TRUE(settings->isOpen);
    EXPECT_TRUE(settings->languageButtonGO->IsActive());
    press();
    EXPECT_FALSE(settings->isOpen);

    GameController::Instance()->gameSection = GameSection::inGame;
    settings->Open();
    EXPECT_FALSE(settings->languageButtonGO->IsActive()) << "the battle would be lost";
}

TEST_F(Shell, DevelopersCanGrantThemselvesRewardsAndBlasts) {
    setenv("CASTLES_DEVELOPER", "1", 1);
    ASSERT_TRUE(PlayToMenu());
    Settle();
    unsetenv("CASTLES_DEVELOPER");
    auto press = [](char key) {
        Input::TellKey(Key(key), true);
        Frames(1);
        Input::TellKey(Key(key), false);
        Settle();
        Settle();
    };
    press('R');
    EXPECT_EQ(Bar()->GetCurrencyEntry(CurrencyType::Coin)->currentValue, 100);

    Input::TellPointer(Camera::Main()->WorldToScreen({0, -5}));
    press('B');
    KeepShot("developer_blast");
}

}  // namespace
