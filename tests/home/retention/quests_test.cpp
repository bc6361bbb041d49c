// Quests: which ones come, what counts for them, and what they pay.
#include <gmock/gmock.h>

#include "core/global_events.h"
#include "field/battle/feats.h"
#include "home/progression/cards/chest_controller.h"
#include "home/retention/quests/quest_controller.h"
#include "home/retention/quests/quests_progress_listener.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "player/catalogue/so_holder.h"
#include "player/catalogue/units_holder.h"
#include "player/purse/currency_controller.h"
#include "sdk/network_date_time.h"
#include "tests/core/game_world.h"

using Mistvale::NetworkDateTime;
using enum QuestType;

namespace {

const DateTime monday(2026, 3, 2, 10);

class Quests : public GameWorld {
protected:
    Quests() { NetworkDateTime::UpdateNetworkDateTime(monday); }

    void Begin(int wins = 5, int arena = 0) {
        Start<UnitsHolder, SOHolder, CurrencyController, GameController, CardController, ArenaProgressionController,
              ChestController>();
        GameController::Instance()->playerStats.wins = wins;
        ArenaProgressionController::Instance()->currentArenaIndex = arena;
        quests = SceneObject::Create("Quests")->Add<QuestController>();
        if (prepare) prepare(*quests);
        quests->Init();
    }
    void BeginAgain() {
        Destroy(quests->Object());
        Frames(1);
        Begin();
    }
    // One quest alone, for the day and the week.
    template <class Quest = QuestInstance>
    std::shared_ptr<Quest> Give(QuestType type, int goal, bool isWeekly = false) {
        QuestProgress progress;
        progress.questType = type;
        progress.targetAmount = goal;
        auto quest = std::make_shared<Quest>(progress);
        (isWeekly ? quests->activeWeeklyQuests : quests->activeDailyQuests).push_back(quest);
        return quest;
    }
    void Clear() {
        quests->activeDailyQuests.clear();
        quests->activeWeeklyQuests.clear();
    }

    std::function<void(QuestController&)> prepare;
    Ref<QuestController> quests;
};

TEST_F(Quests, ADayBringsTwoOfEachDifficultyAndEachKindOnce) {
    Begin();
    for (const auto* period : {&quests->activeDailyQuests, &quests->activeWeeklyQuests}) {
        ASSERT_EQ(period->size(), 6u);
        std::set<QuestType> types;
        std::map<QuestDifficulty, int> difficulties;
        for (const auto& quest : *period) {
            types.insert(quest->questType);
            ++difficulties[quest->difficulty];
            EXPECT_GT(quest->targetAmount, 0);
        }
        EXPECT_EQ(types.size(), 6u);
        EXPECT_THAT(difficulties, testing::Each(testing::Pair(testing::_, 2)));
    }
}

TEST_F(Quests, StayForTheirDayAndTheirWeek) {
    Begin();
    const auto first = quests->activeDailyQuests.front(), weekly = quests->activeWeeklyQuests.front();
    quests->AddProgress(weekly, 1, true);
    const auto kinds = [&](const QuestController::Quests& list) {
        std::vector<std::tuple<std::string, int, int, size_t>> all;
        for (const auto& quest : list)
            all.emplace_back(quest->questId, quest->currentAmount, quest->rewardAmount,
                             quest->CreateSaveInstance().index());
        return all;
    };
    const auto daily = kinds(quests->activeDailyQuests), ofWeek = kinds(quests->activeWeeklyQuests);
    BeginAgain();
    EXPECT_EQ(kinds(quests->activeDailyQuests), daily);
    EXPECT_EQ(kinds(quests->activeWeeklyQuests), ofWeek);

    quests->questExtraData.UpdateAllData(3, true, true);
    quests->ToggleDailiesSeen(true);
    NetworkDateTime::UpdateNetworkDateTime(monday + TimeSpan::FromHours(14));
    BeginAgain();
    EXPECT_EQ(quests->questExtraData.dailyCompletedCount, 0);
    EXPECT_FALSE(quests->questExtraData.dailiesSeen || quests->questExtraData.hasUsedRerollToday);
    EXPECT_EQ(kinds(quests->activeWeeklyQuests), ofWeek);
    EXPECT_EQ(quests->GetWeeklyRefreshLabel(), "5d 23h");
}

TEST_F(Quests, MakeRoomWhenTheirKindLeavesTheGame) {
    Begin();
    const QuestType gone = quests->activeDailyQuests[1]->questType, ofWeek = quests->activeWeeklyQuests[2]->questType;
    prepare = [&, all = quests->questDefinitions](QuestController& controller) {
        controller.questDefinitions = all;
        std::erase_if(controller.questDefinitions,
                      [&](auto& quest) { return quest.questType == gone || quest.questType == ofWeek; });
    };
    BeginAgain();
    for (const auto* period : {&quests->activeDailyQuests, &quests->activeWeeklyQuests}) {
        EXPECT_EQ(period->size(), 6u);
        for (const auto& quest : *period) {
            EXPECT_TRUE(quests->GetQuestDefinition(quest->questType));
            EXPECT_GT(quest->targetAmount, 0);
        }
    }
}

TEST_F(Quests, PayWhatNobodyHasFetchedWhenTheNextDayBegins) {
    Begin();
    const auto quest = quests->activeDailyQuests.front();
    quest->rewardType = RewardType::Coin;
    quest->rewardAmount = 40;
    quests->AddProgress(quest, quest->targetAmount, true);
    const int coins = CurrencyController::Instance()->GetAmount(CurrencyType::Coin);
    NetworkDateTime::UpdateNetworkDateTime(monday + TimeSpan::FromHours(13.5));
    EXPECT_EQ(quests->GetDailyRefreshLabel(), "0h 30m");
    GlobalEvents::OnDailyTimerReset();
    EXPECT_TRUE(quest->IsReadyToClaim()) << "it is the same day";

    NetworkDateTime::UpdateNetworkDateTime(monday + TimeSpan::FromHours(14));
    EXPECT_EQ(quests->GetDailyRefreshLabel(), "0h 0m") << "these are yesterday's";
    GlobalEvents::OnDailyTimerReset();
    EXPECT_EQ(CurrencyController::Instance()->GetAmount(CurrencyType::Coin), coins + 40);
    EXPECT_FALSE(std::ranges::count(quests->activeDailyQuests, quest));
    BeginAgain();
    EXPECT_EQ(CurrencyController::Instance()->GetAmount(CurrencyType::Coin), coins + 40);
}

TEST_F(Quests, CountOnlyOnceTheyAreUnlocked) {
    Begin(1);
    Clear();
    auto quest = Give(WinBattle, 2);
    QuestsProgressListener::BattleWon();
    EXPECT_EQ(quest->currentAmount, 0);
    EXPECT_FALSE(quests->isDirty);
    GameController::Instance()->playerStats.wins = 2;
    QuestsProgressListener::BattleWon();
    EXPECT_EQ(quest->currentAmount, 1);
}

TEST_F(Quests, CountWhatABattleTells) {
    Begin();
    const std::pair<QuestType, std::function<void()>> happenings[] = {
        {PlayBattle, [] { GlobalEvents::OnMatchStarted(); }},
        {ShootWithDifferentUnits, [] { Feats::onShotMade("Scout"); }},
        {MakeDirectHit, [] { Feats::onDirectHit(); }},
        {DefeatUnit, [] { Feats::onUnitDefeated(); }},
        {DuplicateProjectile, [] { Feats::onProjectileDuplicated(); }},
        {PickUpPowerup, [] { Feats::onPowerUpTaken(); }},
    };
    for (const auto& [expected, happen] : happenings) {
        Clear();
        for (const auto& [type, _] : happenings) Give<QuestWithUniqueList>(type, 5);
        happen();
        for (const auto& quest : quests->activeDailyQuests)
            EXPECT_EQ(quest->currentAmount, quest->questType == expected) << int(expected);
    }
}

TEST_F(Quests, TellOfTheLastQuestOfTheDayTwice) {
    Begin();
    Clear();
    for (int i = 0; i < 6; ++i) Give(DefeatUnit, i + 1);
    auto weekly = Give(DefeatUnit, 6, true);
    int told = 0;
    QuestController::OnQuestCompleted.Add(quests, [&] { ++told; });
    for (int i = 0; i < 5; ++i) QuestsProgressListener::UnitDefeated();
    EXPECT_EQ(told, 5);
    EXPECT_FALSE(quests->TryClaimDailyBonus());
    QuestsProgressListener::UnitDefeated();
    EXPECT_EQ(told, 8);  // the sixth one, the day, and the weekly one
    EXPECT_TRUE(weekly->isCompleted);
    EXPECT_EQ(quests->GetUnclaimedCompletedQuestAmount(), 8);
    EXPECT_TRUE(quests->TryClaimDailyBonus());
    EXPECT_FALSE(quests->TryClaimDailyBonus());
}

TEST_F(Quests, CountEachUnitOnceAndKnowTheOneTheyName) {
    Begin();
    Clear();
    auto different = Give<QuestWithUniqueList>(ShootWithDifferentUnits, 3);
    auto named = Give<QuestWithConditionId>(QuestType::UnitAwardedMVP, 2);
    named->conditionId = "Scout";
    for (const char* unit : {"Scout", "Scout", "Wrecker"}) {
        QuestsProgressListener::OnShotMade(unit);
        QuestsProgressListener::UnitAwardedMVP(unit);
    }
    EXPECT_EQ(different->currentAmount, 2);
    EXPECT_EQ(named->currentAmount, 2);
}

TEST_F(Quests, ALostBattleEndsOnlyOpenRowsOfWins) {
    Begin();
    Clear();
    auto open = Give(WinBattlesInARow, 3), done = Give(WinBattlesInARow, 1);
    QuestsProgressListener::BattleWon();
    QuestsProgressListener::BattleLost();
    EXPECT_EQ(open->currentAmount, 0);
    EXPECT_TRUE(done->isCompleted);
    EXPECT_EQ(done->currentAmount, 1);
}

TEST_F(Quests, PayMoreInHigherArenasAndOnlyOnce) {
    prepare = [](QuestController& controller) {
        controller.questDefinitions = {{"coins",
                                        PlayBattle,
                                        "",
                                        "",
                                        {{QuestDifficulty::Easy, 1, RewardType::Coin, 100, 1, RewardType::Coin, 100}}}};
    };
    Begin(5, 3);
    ASSERT_EQ(quests->activeDailyQuests.size(), 1u);
    EXPECT_EQ(quests->activeDailyQuests[0]->rewardAmount, 125);
    EXPECT_EQ(quests->activeWeeklyQuests[0]->rewardAmount, 135);
    auto quest = quests->activeDailyQuests[0];
    EXPECT_FALSE(quests->ClaimQuest(quest));
    QuestsProgressListener::BattlePlayed();
    EXPECT_TRUE(quests->ClaimQuest(quest));
    EXPECT_FALSE(quests->ClaimQuest(quest));
    EXPECT_EQ(CurrencyController::Instance()->GetAmount(CurrencyType::Coin), 125);
}

// A quest doesn't say whose card they are for.
TEST_F(Quests, PayPiecesOfCardsAsWildCards) {
    Begin();
    Clear();
    auto quest = Give(PlayBattle, 1);
    quest->rewardType = RewardType::CardPieces;
    quest->rewardAmount = 12;
    QuestsProgressListener::BattlePlayed();
    quests->SaveQuestProgress();
    BeginAgain();
    ASSERT_EQ(quests->activeDailyQuests.size(), 1u) << "what it owes has to outlive the game";
    EXPECT_TRUE(quests->ClaimQuest(quests->activeDailyQuests[0]));
    EXPECT_EQ(CurrencyController::Instance()->GetAmount(CurrencyType::WildCard), 12);
}

TEST_F(Quests, ChestsFollowDifficultyArenaAndPeriod) {
    using enum Chests::ChestType;
    const std::tuple<QuestDifficulty, bool, int, Chests::ChestType> cases[] = {
        {QuestDifficulty::Easy, false, 2, Bronze},
        {QuestDifficulty::Medium, true, 2, Gold},
        {QuestDifficulty::Hard, false, 5, Platinum},
        {QuestDifficulty::Hard, true, 8, Diamond},
        {QuestDifficulty::Hard, true, 24, Magical}};
    for (auto [difficulty, isWeekly, arena, chest] : cases)
        EXPECT_EQ(QuestController::GetChestTypeReward(difficulty, isWeekly, arena), chest);
}

TEST_F(Quests, OneADayMayBeExchanged) {
    Begin();
    const auto old = quests->activeDailyQuests[2];
    EXPECT_TRUE(quests->TryRerollDailyQuest(2));
    EXPECT_NE(quests->activeDailyQuests[2]->questType, old->questType);
    EXPECT_EQ(quests->activeDailyQuests[2]->difficulty, old->difficulty);
    EXPECT_FALSE(quests->TryRerollDailyQuest(1));
}

}  // namespace
