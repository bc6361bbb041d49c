// What the player sees and gets on the way from a battle back into the menu.
#include "core/game_settings.h"
#include "core/localization/localization.h"
#include "core/sound_players/sound_controller.h"
#include "engine/base/log.h"
#include "engine/object/show.h"
#include "engine/ui/canvas.h"
#include "engine/ui/label.h"
#include "engine/ui/ui_particles.h"
#include "home/match/leaderboard_controller.h"
#include "home/match/main_menu_controller.h"
#include "home/progression/arenas/arena_earnings.h"
#include "home/progression/arenas/arena_progression_reward_manager.h"
#include "home/progression/arenas/daily_win_rewards_controller.h"
#include "home/progression/arenas/menu_daily_win_rewards_tracker.h"
#include "home/progression/arenas/menu_rank_handler.h"
#include "home/progression/arenas/rank_up_panel.h"
#include "home/progression/cards/chest_controller.h"
#include "home/progression/cards/deck_controller.h"
#include "home/progression/cards/menu_unit_item.h"
#include "home/progression/cashier.h"
#include "home/progression/menu_panel.h"
#include "home/progression/training/trainer_info_panel.h"
#include "home/progression/training/trainers_controller.h"
#include "home/result/card_rewards_panel.h"
#include "home/result/chest_opening_panel.h"
#include "home/result/conclusion_controller.h"
#include "home/retention/leaderboard/animated_weekly_leaderboard_panel.h"
#include "home/retention/leaderboard/end_of_week_reward_panel.h"
#include "home/retention/leaderboard/weekly_leaderboard_button_handler.h"
#include "home/retention/leaderboard/weekly_leaderboard_controller.h"
#include "home/shell/currency_particle_panel.h"
#include "home/shell/particle_image_controller.h"
#include "home/store/offers/pop_up_controller.h"
#include "home/store/piggy_bank/piggy_bank_controller.h"
#include "home/store/piggy_bank/piggy_bank_menu_button.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "home/workshop/works/engineers_controller.h"
#include "home/workshop/works/new_engineer_panel.h"
#include "player/arenas/arena_data.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "player/career/profile_info_controller.h"
#include "player/catalogue/units_holder.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"
#include "sdk/mv.h"
#include "ui/panel_controller.h"
#include "ui/task_queue.h"
#include "ui/vibrations_controller.h"

namespace {

constexpr int stepAfterFirstBattles = 5;  // of the lessons in the menu
constexpr const char* flight = "MatchReward";
constexpr int woodForTheFirstBlock = 50;

Ref<MenuRankHandler> RankBadge() {
    auto menu = MainMenuController::Instance();
    return menu ? menu->Get<MenuRankHandler>() : nullptr;
}

}  // namespace

bool ConclusionController::IsPastFirstBattles() {
    return TutorialController::Instance()->tutorialIndex >= stepAfterFirstBattles;
}

void ConclusionController::OnInitialized() {
    LoadGameConclusionData();
    ArenaEarnings::PayLastBattle();
    GameController::onBattleBegun.Add(this, [this] { UpdateGameLostQuit(true); });
    if (auto badge = RankBadge()) badge->Init(ArenaProgressionController::Instance()->GetCurrentTrophies());
    taskQueue = Get<TaskQueue>();
    if (!taskQueue) taskQueue = Object()->Add<TaskQueue>();
    if (auto week = WeeklyLeaderboardController::Instance()) {
        week->onRewardEarned.Add(this, [this] { Start(PayWeeklyReward()); });
        if (week->endOfWeekAchievedReward.IsCollectable()) Start(PayWeeklyReward());
    }
    if (gameConclusion && !gameConclusion->win && !IsPastFirstBattles()) ResetConclusion();
    inConclusionProgress = gameConclusion.has_value();
    if (inConclusionProgress) {
        Start(PayOut());
        return;
    }
    if (auto offers = PopUpController::Instance()) offers->ShowPopUpAtStart();
    PostGlobalLeaderboardScore();
}

// The week's race, settled.
Routine ConclusionController::PayWeeklyReward() {
    Agenda::Turn turn(Due::WeeksReward);
    turn.KeepTouches();
    co_await turn.Come();
    auto week = WeeklyLeaderboardController::Instance();
    const auto reward = week->endOfWeekAchievedReward;
    if (!reward.IsCollectable()) co_return;  // a menu left open for two weeks has paid both at once
    week->OpenEndOfWeekRewardPanel();
    const Cashier::Occasion race{PlacementType::WeeklyLeaderboard_Reward, "WLB"};
    Cashier::Hand({RewardType::Coin, reward.coinsRewardAmount}, race);
    Cashier::Hand({RewardType::Wood, reward.woodRewardAmount}, race);
    week->ResetEndOfWeekAchievedReward();
    co_await Until([] { return !PanelController::IsOpen<EndOfWeekRewardPanel>(); });
    if (auto button = week->GetWlbButtonHandler()) co_await button->PlayRewardParticles();
    co_await Seconds(0.5f);  // the counters come to rest
    CurrencyController::Instance()->UpdateAllShownToActual();
}

// The battle.

Routine ConclusionController::PayOut() {
    Agenda::Turn turn(Due::BattlePay);
    turn.KeepTouches();
    co_await turn.Come();
    co_await Until([] { return !Mistvale::MV::IsOnFeedCard(); });
    QueueSteps();
    co_await Until([this] { return !taskQueue->IsBusy(); });
    inConclusionProgress = false;
    Finish();
}

void ConclusionController::QueueSteps() {
    arenaFinished = gameConclusion->win && gameConclusion->arenaIndex < CurrentArena();
    const int done = conclusionStepIndex;
    if (done <= 0) taskQueue->EnqueueTask(PayMatch());
    if (done <= 1 && gameConclusion->win && IsPastFirstBattles()) taskQueue->EnqueueTask(ShowWeeklyLeaderboard());
    if (done <= 2) taskQueue->EnqueueTask(PayTrophies());
    if (done <= 3) taskQueue->EnqueueTask(PayDailyWin());
}

// Coins and wood.

void ConclusionController::Grant(PlacementType placement, int coins, int wood) const {
    Cashier::Hand({RewardType::Coin, coins}, {placement, flight});
    Cashier::Hand({RewardType::Wood, wood}, {placement, flight});
}

Routine ConclusionController::PayMatch() {
    if (!gameConclusion) {
        Log::Error("Game Conclusion should not be null!");
        co_return;
    }
    co_await EndOfFrame();
    const int coins = gameConclusion->coins, wood = gameConclusion->wood;
    const bool isPaid = coins != 0, isDoubled = gameConclusion->wasDoubled;
    if (isPaid)
        Grant(gameConclusion->win ? PlacementType::Match_Reward_Won : PlacementType::Match_Reward_Lost, coins, wood);
    if (isPaid && isDoubled)
        Grant(PlacementType::Match_Reward_Doubled, gameConclusion->Bonus(coins), gameConclusion->Bonus(wood));
    CompleteConclusionStep(0);
    if (auto castle = CastleBuildingController::Instance(); castle && castle->castleMaker)
        castle->CheckIfCanBuyBuilding();
    if (isPaid) {
        co_await FlyRewards(SoundType::PopPositiveOne);
        if (isDoubled) {
            co_await Seconds(1);
            co_await FlyRewards(SoundType::PopPositiveTwo);
        }
        co_await WaitForFlight(CurrencyType::Coin, 1);
    }
    if (gameConclusion->win) co_await FillPiggyBank();
    co_await Seconds(0.5f);
}

Routine ConclusionController::FlyRewards(SoundType sound) {
    auto sky = PanelController::Find<CurrencyParticlePanel>();
    auto money = CurrencyController::Instance();
    SoundController::Play(sound);
    const std::pair<CurrencyType, int> parts[] = {{CurrencyType::Coin, gameConclusion->coins},
                                                  {CurrencyType::Wood, gameConclusion->wood}};
    for (const auto& [type, amount] : parts) {
        if (amount == 0) continue;
        if (sky)
            sky->PlayParticle(type, GetRewardParticlePosition(), flight);
        else
            money->UpdateShown(type, flight);
        co_await Seconds(0.1f);
    }
}

// What a victory puts into the piggy bank is seen flying there.
Routine ConclusionController::FillPiggyBank() {
    auto bank = PiggyBankController::Instance();
    if (!bank || bank->LastWinGemsAdded() <= 0) co_return;
    if (piggyBankMenuButton) piggyBankMenuButton->PlayWinGemParticles(GetRewardParticlePosition());
    bank->ClearLastWinGems();
    if (!piggyBankMenuButton) co_return;
    piggyBankMenuButton->RefreshState();
    co_await WaitForFlight(CurrencyType::Gems, 1);
    co_await Seconds(0.2f);
}

Routine ConclusionController::WaitForFlight(CurrencyType type, float without) {
    auto sky = PanelController::Find<CurrencyParticlePanel>();
    co_await Seconds(sky ? sky->GetEstimatedParticleDuration(type) : without);
}

// The player has gained a point on the rivals of this week, unless another one has begun since the battle.
Routine ConclusionController::ShowWeeklyLeaderboard() {
    auto week = WeeklyLeaderboardController::Instance();
    if (week && week->GetPlayerPoints() > 0) week->OpenAnimatedLeaderboardPanel();
    CompleteConclusionStep(1);
    co_await Until([] { return !PanelController::IsOpen<AnimatedWeeklyLeaderboardPanel>(); });
}

// Trophies, the way through the arena, and what it unlocks.

Routine ConclusionController::PayTrophies() {
    if (!gameConclusion) {
        Log::Error("Game Conclusion should not be null!");
        co_return;
    }
    auto menu = PanelController::Find<MenuPanel>();
    auto flights = ParticleImageController::Instance();
    const auto fly = [&](const Ref<UiParticles>& trophies, SoundType sound) {
        SoundController::Play(sound);
        if (!trophies || !flights) return;
        const auto hearIt = [self = Ref(this)] {
            if (self) self->PlayTrophyClaimSound();
        };
        flights->PlayCustomCallback(
            trophies, [] { VibrationsController::VibrateSoft(); }, hearIt);
    };
    if (gameConclusion->win) fly(trophiesParticle, SoundType::RankClaim);
    co_await Seconds(0.5f);
    if (gameConclusion->win) {
        fly(trophiesParticleTwo, SoundType::ArenaClaim);
        if (trophiesParticleTwo) co_await Seconds(trophiesParticleTwo->life.low);
    }
    auto badge = RankBadge();
    const int oldRank = badge ? badge->RankIndex() : 0;
    if (badge) badge->SetTrophies(ArenaProgressionController::Instance()->GetCurrentTrophies());
    if (menu) menu->HandleArenaProgression();
    PostGlobalLeaderboardScore();
    co_await Until([=] { return !(badge && badge->IsCounting()) && !(menu && menu->IsCountingTrophies()); });
    if (badge && badge->RankIndex() > oldRank) {
        MenuRankHandler::ShowRankPanel(true, oldRank, badge->RankIndex());
        co_await Until([] { return !PanelController::IsOpen<RankUpPanel>(); });
    }
    if (arenaFinished) co_await ShowUnlocks();
    co_await ShowCardRewards();
    // All of it was booked before. Whoever has missed the end sees it once more.
    CompleteConclusionStep(2);
}

Routine ConclusionController::ShowUnlocks() {
    const int arena = CurrentArena();
    auto engineers = EngineersController::Instance();
    auto trainers = TrainersController::Instance();
    int engineer = engineers ? engineers->CanUnlockEngineer(arena) : -1;
    int trainer = trainers ? trainers->CanUnlockTrainer(arena) : -1;
    if (!Ravelok::CastleBuilding::GetConfig()->isTimedBuilding) engineer = -1;
    if (!Ravelok::UnitProgression::GetConfig()->timedUpgrading) trainer = -1;
    const auto cards = CardController::Instance()->GetUnlockableCardsOnArena(arena);
    if (!cards.empty()) co_await ShowUnlockCard(cards.front());
    if (engineer >= 0) co_await ShowNewEngineer(&engineers->GetEngineerVisualData(engineer));
    if (trainer >= 0) co_await ShowNewTrainer(&trainers->GetTrainerVisualData(trainer));
    if (cards.empty() && engineer < 0 && trainer < 0) co_await Seconds(1);
    if (auto profile = ProfileInfoController::Instance()) profile->CheckForNewProfileIconUnlocks();
}

Routine ConclusionController::ShowCardRewards() {
    auto rewards = ArenaProgressionController::Instance()->Get<ArenaProgressionRewardManager>();
    auto panel = PanelController::Find<CardRewardsPanel>();
    if (!rewards || !rewards->HasCachedArenaRewardWithCardPieces()) co_return;
    const ArenaReward reward = *rewards->GetCachedArenaReward();
    rewards->SetArenaReward(nullptr);
    if (!panel) co_return;
    const auto unit = UnitsHolder::Instance()->GetUnitDataByIndex(reward.cardUnitId);
    panel->SetData({{CardController::Instance()->GetUnitCardData(unit), reward.cardPieces}});
    PanelController::Instance()->OpenSinglePanel(panel);
    co_await Until([panel] { return !panel || !panel->isOpen; });
}

// The chest of the day, and all chests that were won on the way.
Routine ConclusionController::PayDailyWin() {
    co_await Seconds(0.3f);
    auto days = DailyWinRewardsController::Instance();
    auto tracker = MenuDailyWinRewardsTracker::Instance();
    const bool isGranted = gameConclusion && days && days->OnMatchEnded(gameConclusion->win);
    CompleteConclusionStep(3);
    if (isGranted && tracker) co_await Until([=] { return !tracker->IsClaiming(); });
    if (auto chests = ChestController::Instance(); chests && chests->HasQueuedChests()) {
        co_await Seconds(0.4f);
        chests->ShowChestOpening();
        co_await Until([] { return !PanelController::IsOpen<ChestOpeningPanel>(); });
        co_await Seconds(0.5f);
    }
}

void ConclusionController::Finish() {
    const bool hasWon = gameConclusion && gameConclusion->win;
    ResetConclusion();
    auto money = CurrencyController::Instance();
    money->UpdateAllShownToActual();
    auto tutorial = TutorialController::Instance();
    if (hasWon) {
        tutorial->CompleteTutorial(MenuLesson::FirstReward);
        if (money->HasEnough(CurrencyType::Wood, woodForTheFirstBlock))
            tutorial->CompleteTutorial(MenuLesson::SaveWood);
    }
    if (auto deck = DeckController::Instance()) deck->TeachSeating();
    if (auto offers = PopUpController::Instance(); offers && tutorial->IsTutorialOnEnterSceneOver())
        offers->ShowAfterBattle();
}

// Something new.

Routine ConclusionController::ShowReveal(Ref<SceneObject> screen) {
    co_await Seconds(1);
    Show(tapToContinueGO, true);
    continueConclusion = false;  // a tap that was meant for something else doesn't pass over it
    co_await Until([this] { return continueConclusion; });
    Show(tapToContinueGO, false);
    Show(screen, false);
}

void ConclusionController::ToggleMenuTouchBlocker(bool toggle) {
    touchGuard.reset();
    if (toggle)
        touchGuard.emplace(Due::BattlePay).KeepTouches();
    else
        continueConclusion = true;
}

Routine ConclusionController::ShowUnlockCard(std::shared_ptr<CardData> card) {
    if (!newCardScreen) co_return;
    const auto unit = UnitsHolder::Instance()->GetUnitDataById(card->cardID);
    newCardScreen->SetActive(true);
    GameController::Instance()->DetectUnitUnlock(card->cardID);
    SoundController::Play(SoundType::ChestReward);
    newCardNameText->SetText(Quillon::Distribution::Localization::GetTranslation(unit->unitName_LOC));
    newCardMenuUnitItem->SetPrizeDisplayData(unit);
    if (confettiParticle) confettiParticle->Play();
    co_await ShowReveal(newCardScreen);
}

Routine ConclusionController::ShowNewEngineer(const EngineerVisualData* engineer) {
    if (!newEngineerScreen) co_return;
    newEngineerScreen->SetActive(true);
    newEngineerScreen->GetInChildren<NewEngineerPanel>()->SetData(*engineer);
    co_await ShowReveal(newEngineerScreen);
}

Routine ConclusionController::ShowNewTrainer(const TrainerVisualData* trainer) {
    if (!newTrainerScreen) co_return;
    newTrainerScreen->SetActive(true);
    newTrainerScreen->GetInChildren<NewTrainerPanel>()->SetData(*trainer);
    co_await ShowReveal(newTrainerScreen);
}

Vec3 ConclusionController::GetRewardParticlePosition() const {
    if (trophiesParticle) return trophiesParticle->Place().Position();
    return {Canvas::ScreenSize().x / 2, Canvas::ScreenSize().y / 2, 0};
}

void ConclusionController::PostGlobalLeaderboardScore() {
    auto leaderboard = LeaderboardController::Instance();
    if (leaderboard)
        leaderboard->PostGlobalLeaderboardScore(ArenaProgressionController::Instance()->GetCurrentTrophies());
}

// The pieces land closely one after the other: every second one is heard.
void ConclusionController::PlayTrophyClaimSound() {
    if (trophyClaimSoundCallCount++ % 2 != 0) return;
    SoundController::Play(SoundType::TrophyClaim);
    VibrationsController::VibrateTiny();
}
