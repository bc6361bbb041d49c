// What the makers give away: for codes, and for telling friends.
#include <gmock/gmock.h>

#include "engine/base/device_clock.h"
#include "engine/ui/input_field.h"
#include "home/shell/game_announcement_controller.h"
#include "home/shell/settings_panel.h"
#include "home/shell/share_popup_panel.h"
#include "home/start/mv_ab_test_controller.h"
#include "home/store/platform/cdk_exchange_panel.h"
#include "home/store/platform/live_cdk_controller.h"
#include "home/store/platform/minigame_platform_capabilities_panel.h"
#include "player/career/game_controller.h"
#include "player/purse/currency_controller.h"
#include "sdk/desktop_implementation.h"
#include "sdk/mv.h"
#include "sdk/remote_config.h"
#include "tests/scenes/started_game.h"
#include "ui/panel_controller.h"

namespace {

using enum CurrencyType;

class Presents : public StartScreen {
protected:
    Presents() {
        std::filesystem::create_directories(Paths::UserData() / "service/codes");
        WriteFile(Paths::UserData() / "service/codes/codes.json",
                  R"([{"code": "GOLD",
                       "products": {"Coin": 100, "WildCard": 5, "coin": 7, "Gems": -3, "ravelok.gems.1": 1}},
                      {"code": "OLD", "products": {"Coin": 100}, "until": "2020-01-01"}])");
    }
    ~Presents() override {
        LiveCDKController::cdKey.clear();
        Mistvale::Impl::DesktopImplementation::setClipboard = nullptr;
    }
    // Opens the menu, and listens to what the player is told there.
    bool Begin() {
        if (!PlayToMenu()) return false;
        Settle();
        Mistvale::Impl::DesktopImplementation::showToast =
            [this, show = Mistvale::Impl::DesktopImplementation::showToast](const std::string& words) {
                heard.push_back(words);
                show(words);
            };
        return true;
    }
    static int Has(CurrencyType type) { return CurrencyController::Instance()->GetAmount(type); }
    template <class Panel>
    Ref<Panel> Opened() {
        PlayUntil([] { return bool(SceneObject::Find<Panel>()); });
        Settle();
        return SceneObject::Find<Panel>();
    }
    // What the player hears after typing this.
    std::string Redeem(const Ref<CDKExchangePanel>& panel, const std::string& code) {
        heard.clear();
        panel->canvas->RedeemInputField->SetText(code);
        Tap({0, -225});
        PlayUntil([&] { return !heard.empty(); });
        return heard.empty() ? "" : heard.front();
    }
    // The same for who only has a keyboard.
    std::string Type(const std::string& code) {
        heard.clear();
        Input::TellTyped(code);
        Play(0.1);
        Input::TellKey(Key::Enter, true);
        PlayUntil([&] { return !heard.empty(); });
        Input::TellKey(Key::Enter, false);
        return heard.empty() ? "" : heard.front();
    }

    std::vector<std::string> heard;
};

TEST_F(Presents, ComeOnceForEachCode) {
    ASSERT_TRUE(Begin());
    EXPECT_EQ(MVABTestController::Instance()->ABGroups["first_pack"], 2);
    PanelController::Instance()->OpenSinglePanel<SettingsPanel>();
    Settle();
    KeepShot("settings_with_codes");
    Tap({300, -382});
    auto window = Opened<CDKExchangePanel>();
    ASSERT_TRUE(window);
    KeepShot("redeem");
    for (const char* letters : {"SIL", "VER"}) EXPECT_EQ(Type(letters), "There is no such code. Check its letters.");
    EXPECT_EQ(window->canvas->RedeemInputField->Text(), "SILVER");
    EXPECT_EQ(Redeem(window, ""), "Please enter a code.");
    EXPECT_EQ(Redeem(window, "SILVER&x=/.."), "There is no such code. Check its letters.");
    Play(0.3);
    KeepShot("redeem_unknown");
    EXPECT_EQ(Redeem(window, "OLD"), "This code has expired.");
    service.SetFault(StandIn::Fault::ServerError);
    EXPECT_EQ(Redeem(window, "GOLD"), "No answer. Please try again later.");
    service.SetFault(StandIn::Fault::None);

    const int coins = Has(Coin), wildCards = Has(WildCard), gems = Has(Gems);
    EXPECT_EQ(Redeem(window, " gold"), "The code is good!");
    window->canvas->ClickConfirm();  // once too often
    Play(0.8);
    KeepShot("redeem_done");
    Settle();
    EXPECT_EQ(std::ranges::count(heard, "You have used this code already."), 0);
    EXPECT_FALSE(window) << "its work is done";
    EXPECT_EQ(Has(Coin) - coins, 100);
    EXPECT_EQ(Has(WildCard) - wildCards, 5);
    EXPECT_EQ(Has(Gems), gems);

    GameController::Instance()->OnCDKButtonClick();
    EXPECT_EQ(Redeem(Opened<CDKExchangePanel>(), "GOLD"), "You have used this code already.");
    EXPECT_EQ(Has(Coin) - coins, 100);
}

// The service has given everything away, and nobody has heard it. The game may even have ended since.
TEST_F(Presents, ComeThoughTheAnswerWasLost) {
    ASSERT_TRUE(Begin());
    service.SetFault(StandIn::Fault::LostAnswer);
    GameController::Instance()->OnCDKButtonClick();
    EXPECT_EQ(Redeem(Opened<CDKExchangePanel>(), "GOLD"), "No answer. Please try again later.");
    Frame::Reset();
    Preferences::CloseDevice();
    RestartProcess();
    service.SetFault(StandIn::Fault::None);
    Scene::Load("BootScene");
    Play(0.1);
    ASSERT_TRUE(Begin());
    GameController::Instance()->OnCDKButtonClick();
    EXPECT_EQ(Redeem(Opened<CDKExchangePanel>(), "gold"), "The code is good!");
    Settle();
    EXPECT_EQ(Has(WildCard), 5);
    GameController::Instance()->OnCDKButtonClick();
    EXPECT_EQ(Redeem(Opened<CDKExchangePanel>(), "GOLD"), "You have used this code already.");
}

// Two windows on the same code, and one present.
TEST_F(Presents, ComeOnceForTwoQuestionsAtATime) {
    ASSERT_TRUE(Begin());
    std::vector<bool> answers;
    for (int i = 0; i < 2; ++i)
        LiveCDKController::Instance()->ReceiveReward("GOLD", [&](bool granted) { answers.push_back(granted); });
    ASSERT_TRUE(PlayUntil([&] { return answers.size() == 2; }));
    EXPECT_THAT(answers, testing::UnorderedElementsAre(true, false));
    EXPECT_EQ(Has(WildCard), 5);
}

// A code that was there before the game.
struct CodeOfThisStart {
    CodeOfThisStart() { LiveCDKController::cdKey = "GOLD"; }
};
class GiftedStart : CodeOfThisStart, public Presents {};

TEST_F(GiftedStart, BringsItsPresentOnce) {
    ASSERT_TRUE(Begin());
    ASSERT_TRUE(PlayUntil([] { return Has(WildCard) == 5; }));
    bool isGranted = true;
    LiveCDKController::Instance()->ReceiveReward("GOLD", [&](bool granted) { isGranted = granted; });
    ASSERT_TRUE(PlayUntil([&] { return !isGranted; }));
    EXPECT_EQ(heard.back(), "The gift code didn't work.");
    EXPECT_EQ(Has(WildCard), 5);
}

TEST_F(Presents, ComeOnceADayForTellingFriends) {
    std::string copied;
    Mistvale::Impl::DesktopImplementation::setClipboard = [&](const std::string& text) { copied = text; };
    DeviceClock::StandAt(DeviceClock::ToUtc(DateTime(2026, 5, 1, 12)));
    ASSERT_TRUE(Begin());
    KeepShot("menu_with_share");
    auto open = [this] {
        GameController::Instance()->OnShareButtonClick();
        return Opened<SharePopupPanel>();
    };
    auto window = open();
    ASSERT_TRUE(window);
    KeepShot("share");
    const int before = Has(WildCard);
    Tap({0, -302});
    EXPECT_THAT(copied, testing::HasSubstr("Castles"));
    EXPECT_EQ(Has(WildCard), before);
    KeepShot("share_claim");
    Tap({0, -302});
    Tap({0, -302});
    EXPECT_EQ(Has(WildCard), before + SharePopupPanel::Reward);
    Settle();
    EXPECT_FALSE(window);
    EXPECT_EQ(open()->State(), SharePopupPanel::ShareState::Claimed);
    KeepShot("share_claimed");
    SceneObject::Find<SharePopupPanel>()->Close();
    Settle();
    DeviceClock::StandAt(DeviceClock::ToUtc(DateTime(2026, 5, 2, 12)));
    EXPECT_EQ(open()->State(), SharePopupPanel::ShareState::NotShared);
}

TEST_F(Presents, WaitBehindAnAnnouncement) {
    ASSERT_TRUE(PlayToMenu());
    auto announcement = GameAnnouncementController::Instance();
    EXPECT_FALSE(announcement->Panel->IsActive()) << "there is nothing to say";
    Mistvale::RemoteConfig::Instance().customData.push_back(
        {"Announcement",
         "The castles are closed for repairs on Sunday from 8 to 10. Your soldiers get the morning off."});
    announcement->ShowAnnouncement();
    Settle();
    KeepShot("announcement");
    EXPECT_TRUE(announcement->Panel->IsActive());
    Tap({0, -270});
    EXPECT_FALSE(announcement->Panel->IsActive());
    announcement->ShowAnnouncement();
    EXPECT_FALSE(announcement->Panel->IsActive()) << "once a start";
}

TEST_F(Presents, ComeOnceADayForTheHostsWays) {
    ASSERT_TRUE(Begin());
    DeviceClock::StandAt(DeviceClock::ToUtc(DateTime(2026, 5, 1, 23, 59)));
    const auto open = [this](AsyncUIType type = AsyncUIType::ZephraDesktop) {
        auto loader = GameAsyncLoadController::Instance();
        loader->ShowUI(type, GameController::Instance()->MainMenuAsyncUIRoot());
        PlayUntil([&] { return bool(loader->GetUI(type)); });
        loader->GetUI(type)->SetActive(true);
        return Opened<MinigamePlatformCapabilitiesPanel>();
    };
    auto window = open();
    ASSERT_TRUE(window);
    KeepShot("host_present");
    EXPECT_FALSE(window->rewardButton->Object()->IsActive()) << "the player has not come from there";
    window->Go();
    Settle();
    Mistvale::MV::Platform().IsFromDesktop.Enter();
    const int before = Has(WildCard);
    open()->Claim();
    Settle();
    EXPECT_EQ(Has(WildCard), before + 10);
    window = open();
    KeepShot("host_present_claimed");
    EXPECT_TRUE(window->tomorrowButton->IsActive());
    window->Close();
    Settle();
    window = open(AsyncUIType::WechatGameClub);
    EXPECT_TRUE(window->goButton->Object()->IsActive()) << "nobody knows whether the player has been to the club";
    window->Go();
    Settle();
    DeviceClock::StandAt(DeviceClock::ToUtc(DateTime(2026, 5, 2)));
    EXPECT_TRUE(open()->rewardButton->Object()->IsActive());
}

}  // namespace
