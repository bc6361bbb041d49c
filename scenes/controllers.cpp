#include "scenes/controllers.h"

#include "core/game_settings.h"
#include "field/battle/away_from_game_controller.h"
#include "field/battle/battle_controller.h"
#include "field/battle/faster_match_ab.h"
#include "field/battle/hud/world_space_ui.h"
#include "field/battle/items/helper_items_controller.h"
#include "field/battle/no_internet_controller.h"
#include "field/battle/roster/units_controller.h"
#include "field/battle/rounds_and_shots_limit.h"
#include "field/battlefield/camera_controller.h"
#include "field/battlefield/map_controller.h"
#include "field/battlefield/unit_recording_override_controller.h"
#include "field/bots/enemy_aim_controller.h"
#include "field/bots/human_like_aim_adaptation.h"
#include "field/bots/human_like_aim_controller.h"
#include "field/bots/human_like_bot_controller.h"
#include "field/bots/human_like_purchase_boost_tracker.h"
#include "field/bots/human_like_terrain_analyzer.h"
#include "field/bots/player_profile_fetcher.h"
#include "field/castle/castle_build_elements.h"
#include "field/castle/castle_building_blocks.h"
#include "field/castle/damage/castle_health_controller.h"
#include "field/castle/drive/castle_move_controls.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/projectile_damage_show_controller.h"
#include "field/combat/shots/flamethrower_pooling_controller.h"
#include "home/match/leaderboard_controller.h"
#include "home/match/main_menu_controller.h"
#include "home/match/match_making_controller.h"
#include "home/progression/arenas/daily_win_rewards_controller.h"
#include "home/progression/arenas/menu_daily_win_rewards_tracker.h"
#include "home/progression/cards/chest_controller.h"
#include "home/progression/cards/deck_controller.h"
#include "home/progression/training/timed_units_upgrade_controller.h"
#include "home/progression/training/trainers_controller.h"
#include "home/result/conclusion_controller.h"
#include "home/result/end_screen_controller.h"
#include "home/result/resources_pack_wins_controller.h"
#include "home/result/reward_old_users_controller.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/forge/forge_pass_controller.h"
#include "home/retention/leaderboard/weekly_leaderboard_controller.h"
#include "home/retention/quests/quest_controller.h"
#include "home/retention/streak/login_streak_controller.h"
#include "home/retention/tutorial/utilities_tutorial_controller.h"
#include "home/shell/agenda.h"
#include "home/shell/particle_image_controller.h"
#include "home/store/chain_offer/chain_offer_controller.h"
#include "home/store/events/monetization_event_controller.h"
#include "home/store/iap/forge_pass_store_controller.h"
#include "home/store/iap/no_rv_store_controller.h"
#include "home/store/iap/resources_pack_store_controller.h"
#include "home/store/iap/scroll_to_element.h"
#include "home/store/iap/store_controller.h"
#include "home/store/offers/iap_offers_controller.h"
#include "home/store/offers/pop_up_controller.h"
#include "home/store/piggy_bank/piggy_bank_controller.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "home/workshop/works/engineers_controller.h"
#include "home/workshop/works/timed_castle_building_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/arenas/rank_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/bot_controller.h"
#include "player/career/game_controller.h"
#include "player/career/profile_info_controller.h"
#include "player/career/special_offer_wins_controller.h"
#include "player/career/units_usage_tracking_controller.h"
#include "player/career/win_lose_controller.h"
#include "player/catalogue/projectile_castle_part_controller.h"
#include "player/catalogue/so_holder.h"
#include "player/catalogue/units_holder.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"
#include "player/purse/economy_controller.h"
#include "player/reports/analytics_controller.h"
#include "player/utilities/utilities_controller.h"
#include "player/videos/rewarded_ad_controller.h"
#include "player/videos/rv_buttons_controller.h"
#include "ui/feel_controller.h"
#include "ui/panel_controller.h"
#include "ui/pause_menu_controller.h"

using namespace Ravelok::HumanLikeBots;

namespace {

using Step = InitializationController::Step;

bool AreBotsHumanLike() { return Ravelok::BotConfig::GetConfig()->humanLikeBots; }

template <class... Controllers>
void AddAll(Ref<SceneObject> parent, std::vector<Step>& order, bool (*isWanted)() = nullptr) {
    (order.push_back({InitializationController::Kind::Of<Controllers>(), isWanted}), ...);
    (SceneObject::Create(TypeName(typeid(Controllers)), parent)->Add<Controllers>(), ...);
}

}  // namespace

Ref<SceneObject> AddControllers() {
    auto controllers = SceneObject::Create("Controllers");
    std::vector<Step> order;
    AddAll<UnitsHolder, SOHolder, UnitsController, RoundsAndShotsLimit, CastleBuildingBlocks, CastleBuildElements,
           CastleMoveControls, CameraController, RewardOldUsersController, ParticleImageController, CurrencyController,
           EconomyController, GameController, UnitRecordingOverrideController, CardController, MapController,
           ProfileInfoController, LeaderboardController, PlayerProfileFetcher, MatchMakingController, RankController,
           AnalyticsController, WinLoseController, EndScreenController, FlamethrowerPoolingController, FeelController,
           WorldSpaceUI, NoInternetController, AwayFromGameController, UnitsUsageTrackingController,
           SpecialOfferWinsController, ResourcesPackWinsController, ChainOfferController, FasterMatchAB,
           PauseMenuController, ProjectileCastlePartController, BotController, ProjectileController,
           ProjectileDamageShowController, CastleHealthController, EnemyAimController, BattleController,
           ChestController, ForgePassController, RewardedAdController, ArenaProgressionController,
           Tessaro::Internal::IAP::StoreController, NoRV_StoreController, ResourcesPack_StoreController,
           WeeklyLeaderboardController, LoginStreakController, UtilitiesController, DailyWinRewardsController,
           MenuDailyWinRewardsTracker, HelperItemsController, EngineersController, TrainersController,
           TimedUnitsUpgradeController, TimedCastleBuildingController, RVButtonsController, IAP_OffersController,
           QuestController, ForgeController, TutorialController, UtilitiesTutorialController>(controllers, order);
    AddAll<HumanLikeAimAdaptation, HumanLikeBotController, HumanLikeAimController, HumanLikeTerrainAnalyzer,
           HumanLikePurchaseBoostTracker>(controllers, order, AreBotsHumanLike);
    AddAll<CastleBuildingController, DeckController, Agenda, PopUpController, ScrollToElement, ForgePassStoreController,
           PanelController, MainMenuController, ConclusionController, MonetizationEvents::MonetizationEventController,
           PiggyBankController>(controllers, order);
    controllers->Add<InitializationController>()->order = std::move(order);
    return controllers;
}
