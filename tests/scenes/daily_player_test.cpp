// Somebody who comes back day after day, for some weeks. All that is due in the morning comes up one after the other,
// nothing behind anything else, and in the end the next battle can begin. Whoever closes the game in the middle of it
// has the same afterwards.
//
// DAYS tells how many are played, and SEED with which luck.
#include <set>

#include "engine/base/device_clock.h"
#include "engine/math/random.h"
#include "engine/net/web.h"
#include "engine/ui/reach.h"
#include "home/progression/cards/chest_controller.h"
#include "home/progression/cards/chest_reward_manager.h"
#include "home/result/chest_opening_panel.h"
#include "home/result/conclusion_controller.h"
#include "home/result/end_screen_controller.h"
#include "home/retention/leaderboard/end_of_week_reward_panel.h"
#include "home/retention/leaderboard/weekly_leaderboard_controller.h"
#include "home/store/chain_offer/chain_offer_controller.h"
#include "home/store/platform/live_cdk_controller.h"
#include "player/arenas/arena_data.h"
#include "player/career/game_controller.h"
#include "player/career/player_stats.h"
#include "player/catalogue/so_holder.h"
#include "sdk/network_date_time.h"
#include "tests/scenes/belongings.h"
#include "tests/scenes/setting.h"
#include "tests/scenes/shopper.h"
#include "tests/scenes/started_game.h"
#include "ui/pop_up.h"
#include "ui/way_out.h"

namespace {

constexpr int codes = 1000;

// What may be due in the morning, since the player has left it so in the evening.
using Errand = void (*)(RandomSource& chance);

void Improve(RandomSource& chance) {
    for (int i = chance.Range(1, 9); i > 0; --i) ForgeController::Instance()->StoreExp();
}
void LetOthersWork(RandomSource&) {
    using enum CurrencyType;
    for (auto type : {Coin, Wood}) CurrencyController::Instance()->ChangeAmount(type, 3000, PlacementType::None);
    Shopper shopper;
    shopper.Train();
    shopper.Build();
}
void LeaveABattle(RandomSource&) { GameController::Instance()->TrackBattleStart(); }
void WinTheArena(RandomSource&) {
    auto progress = ArenaProgressionController::Instance();
    const int end = SOHolder::Instance()->GetArenaData(CurrentArena()).maxTrophies;
    if (end > 0) progress->UpdateCurrentTrophiesInArena(end - 5);
    GameController::Instance()->TrackBattleStart();
    EndScreenController::Instance()->Book(true);
}
void GetACode(RandomSource& chance) { LiveCDKController::cdKey = "CODE" + std::to_string(chance.Range(0, codes)); }
void FinishQuests(RandomSource&) {
    auto quests = QuestController::Instance();
    for (const auto& list : {quests->activeDailyQuests, quests->activeWeeklyQuests})
        for (const auto& quest : list) quests->AddProgress(quest, quest->targetAmount, true);
}
void ForgetAMilestone(RandomSource&) { ChainOfferController::Instance()->AddEventTokens(40); }

class DailyPlayer : public StartScreen {
protected:
    DailyPlayer() : StartScreen({1000, 500}) {
        RunningGame::step = 0.05;
        std::string list;
        for (int i = 0; i < codes; ++i)
            list += (i ? "," : "[") + (R"({"code": "CODE)" + std::to_string(i)) + R"(", "products": {"Coin": 70}})";
        std::filesystem::create_directories(Paths::UserData() / "service/codes");
        WriteFile(Paths::UserData() / "service/codes/codes.json", list + "]");
    }
    ~DailyPlayer() override {
        for (const char* disk : {"-evening", "-killed"}) std::filesystem::remove_all(KeptDisk(disk));
        RunningGame::step = usualStep;
        LiveCDKController::cdKey.clear();
    }

    void BeginCareer() {
        ASSERT_TRUE(PlayUntil([] { return Mistvale::GameDataManager::Instance()->IsInit(); }));
        auto save = SaveController::Instance();
        save->Save("CurrentArenaIndex", false, 1);
        save->Save("CurrentTrophies", false, 130);
        save->Save("TutorialIndex", false, MenuLesson::Over + 1);
        save->Save("PlayerStats", false, PlayerStats::SaveData{.wins = 8, .losses = 4, .gameAmount = 12});
        ASSERT_TRUE(PlayToMenu());
    }

    // What is on the disk now, as whoever cuts the power leaves it.
    void KeepDisk(const char* name) const {
        std::filesystem::remove_all(KeptDisk(name));
        std::filesystem::copy(Paths::UserData(), KeptDisk(name), std::filesystem::copy_options::recursive);
    }
    static std::filesystem::path KeptDisk(const char* name) {
        return Paths::UserData().parent_path() / (Paths::UserData().filename().string() + name);
    }

    // Another program finds that disk.
    void StartFrom(const char* disk, DateTime moment) {
        Frame::Reset();
        Preferences::CloseDevice();
        RestartProcess();
        today.reset();
        std::filesystem::remove_all(Paths::UserData());
        std::filesystem::copy(KeptDisk(disk), Paths::UserData(), std::filesystem::copy_options::recursive);
        DeviceClock::GoOnFrom(moment);
        today.emplace(Paths::UserData() / "service");
        Mistvale::Endpoints::SetBase("http://127.0.0.1:" + std::to_string(today->Start()));
        DefineScenes();
        Scene::Load("BootScene");
        ASSERT_TRUE(PlayUntil([] { return SceneObject::Find<MenuPanel>() && !LoadingScreen::Instance()->IsOpen; }));
        if (LiveCDKController::cdKey.empty()) return;
        ASSERT_TRUE(PlayUntil([this] { return today->Count("POST", "newApi/gift") > 0; }));
        Web::Finish(1);
        Application::RunFrames(3);
    }

    static std::set<std::string> Windows() {
        std::set<std::string> windows;
        for (const auto& panel : SceneObject::FindAll<UIPanel::Panel>())
            if (panel->isOpen && !panel->alwaysOpen && panel != MenuPanel::Instance)
                windows.insert(TypeName(typeid(*panel)));
        for (const auto& popUp : SceneObject::FindAll<PopUp>())
            if (popUp->isOpen) windows.insert(popUp->Object()->Child(popUp->Object()->ChildCount() - 1)->name);
        auto news = ConclusionController::Instance();
        for (const auto& screen : {news->newCardScreen, news->newEngineerScreen, news->newTrainerScreen})
            if (screen->IsActive()) windows.insert(screen->name);
        return windows;
    }
    static bool CanFight() {
        const auto button = MenuPanel::Instance->battleButton;
        return button->IsInteractable() && IsInReach(*button->Object());
    }

    // Looks on, and notices what there is to see. False when it is time to leave.
    bool LookOn(double seconds) {
        for (double passed = 0; passed < seconds && patience > 0; passed += RunningGame::step) {
            Frame::Run(RunningGame::step);
            patience -= RunningGame::step;
            const auto windows = Windows();
            seen.insert(windows.begin(), windows.end());
            const bool isPile = windows.size() > 1 && MenuPanel::Instance->isOpen;
            secondsWithTwo = isPile ? secondsWithTwo + RunningGame::step : 0;
            if (secondsWithTwo < 1) continue;
            secondsWithTwo = -1000;
            ADD_FAILURE() << testing::PrintToString(windows) << " lie on one another";
            KeepShot("daily_player_pile");
        }
        return patience > 0;
    }
    void Tap(const SceneObject* element) {
        const Vec2 somewhere = Canvas::ScreenSize() * Vec2(0.5f, 0.12f);  // "Tap to continue"
        for (auto phase : {Touch::Phase::Began, Touch::Phase::Ended}) {
            Input::TellTouch(0, phase, element ? MiddleOf(*element) : somewhere);
            LookOn(0.1);
        }
        LookOn(0.3);
    }
    Ref<SceneObject> AnyWay() {
        const auto menu = MenuPanel::Instance;
        const Ref<SceneObject> ways[] = {menu->castleButton, menu->unitsButton,  menu->utilitiesButton,
                                         menu->questsButton, menu->streakButton, menu->shopButton};
        return ways[size_t(chance.Range(0, int(std::size(ways))))];
    }
    // Whoever has seen the button goes there, and nothing comes up under the finger, but for what midnight brings.
    bool IsFreeToFight() {
        const DateTime date = Mistvale::NetworkDateTime::Now().Date();
        if (!CanFight() || (LookOn(0.3) && !CanFight())) return false;
        if (!LookOn(2.7) || CanFight()) return true;
        if (Mistvale::NetworkDateTime::Now().Date() == date) {
            ADD_FAILURE() << testing::PrintToString(Windows()) << " came up under the finger";
            KeepShot("daily_player_under_finger");
        }
        return false;
    }
    // Until the battle can begin. Whoever is curious looks at other screens before.
    bool AnswerAll(float curiosity = 0) {
        for (int taps = 0; taps < 150; ++taps) {
            const bool isCurious = CanFight() && chance.Value() < curiosity;
            if (!isCurious && IsFreeToFight()) return true;
            const auto out = WayOut::Nearest();
            Tap(isCurious ? AnyWay().Get() : out ? out->Object() : nullptr);
            if (patience <= 0) return true;
        }
        KeepShot("daily_player_locked_in");
        return false;
    }

    // The windows in which the calendar and the week have to show what they pay.
    static std::set<std::string> Owed() {
        std::set<std::string> owed;
        if (WeeklyLeaderboardController::Instance()->endOfWeekAchievedReward.IsCollectable())
            owed.insert(TypeName(typeid(EndOfWeekRewardPanel)));
        const auto calendar = LoginStreakController::Instance();
        if (!calendar->HasClaimableReward()) return owed;
        const auto day = calendar->GetLoginStreakItemData()[size_t(calendar->streak + 1)]._loginRewardItems.front();
        owed.insert(day.type == LoginStreakRewardType::Chest  ? TypeName(typeid(ChestOpeningPanel))
                    : day.type == LoginStreakRewardType::Unit ? ConclusionController::Instance()->newCardScreen->name
                                                              : TypeName(typeid(LoginStreakRewardsPanel)));
        return owed;
    }
    // All is paid, seen and counted.
    static void ExpectNothingOwed() {
        EXPECT_EQ(Owed(), std::set<std::string>());
        EXPECT_FALSE(ConclusionController::Instance()->gameConclusion);
        EXPECT_EQ(ForgeController::Instance()->GetStoredExp(), 0);
        EXPECT_FALSE(ChestController::Instance()->HasQueuedChests());
        const auto purse = CurrencyController::Instance();
        for (const auto& currency : purse->currencies) EXPECT_EQ(currency.shown, currency.actual);
    }

    // Answers whatever there is. How long that takes, in seconds.
    double SpendMorning() {
        seen.clear();
        patience = 1000;
        const auto owed = Owed();
        EXPECT_TRUE(AnswerAll());
        ExpectNothingOwed();
        for (const auto& window : owed) EXPECT_TRUE(seen.contains(window)) << window << " was not seen";
        return 1000 - patience;
    }

    std::optional<StandIn> today;  // its clock can't be moved
    std::set<std::string> seen;
    double secondsWithTwo = 0, patience = 1000;
    RandomSource chance{uint64_t(Setting("SEED", 1))};

private:
    static inline const double usualStep = RunningGame::step;
};

TEST_F(DailyPlayer, GetsToTheNextBattleEveryMorning) {
    BeginCareer();
    const Errand errands[] = {Improve,      LetOthersWork, GetACode,    ForgetAMilestone,
                              FinishQuests, WinTheArena,   LeaveABattle};
    std::vector<std::pair<Errand, Errand>> pairs;
    for (const Errand& one : errands)
        for (const Errand* other = &one + 1; other != std::end(errands); ++other) pairs.push_back({one, *other});
    pairs.pop_back();  // a battle can't begin before the last one is paid
    DateTime morning(2026, 5, 13, 10);
    const int days = Setting("DAYS", 15);
    for (int number = 0; number < days && !HasFatalFailure(); ++number) {
        SCOPED_TRACE("day " + std::to_string(number));
        LiveCDKController::cdKey.clear();
        const auto& [one, other] = pairs[size_t(number) % pairs.size()];
        one(chance);
        other(chance);
        auto week = WeeklyLeaderboardController::Instance();
        week->UpdateLeaderboardPlayerPoints(week->GetPlayerPoints() + chance.Range(4, 12));
        RunningGame::PlayFor(0.1);
        KeepDisk("-evening");
        morning = morning + TimeSpan::FromDays(1);
        if (number % 4 == 3) {  // midnight finds the player in the menu
            StartFrom("-evening", morning.Date() - TimeSpan::FromSeconds(2));
            SpendMorning();
            KeepDisk("-evening");
        }
        StartFrom("-evening", morning);
        const double seconds = SpendMorning();
        const Belongings whole = Belongings::Now();

        StartFrom("-evening", morning);
        patience = chance.Value() * seconds;
        EXPECT_TRUE(AnswerAll(0.5f));
        KeepDisk("-killed");
        StartFrom("-killed", morning);
        SpendMorning();
        EXPECT_EQ(Belongings::Now(), whole);
    }
}

}  // namespace
