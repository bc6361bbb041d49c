#include "scenes/controllers.h"

#include "battle/away_from_game_controller.h"
#include "battle/battle_controller.h"
#include "battle/faster_match_ab.h"
#include "battle/hud/world_space_ui.h"
#include "battle/items/helper_items_controller.h"
#include "battle/no_internet_controller.h"
#include "battle/result/arena_progression_controller.h"
#include "battle/result/conclusion_controller.h"
#include "battle/result/end_screen_controller.h"
#include "battle/result/resources_pack_wins_controller.h"
#include "battle/result/special_offer_wins_controller.h"
#include "battle/roster/units_controller.h"
#include "battle/roster/units_holder.h"
#include "battle/rounds_and_shots_limit.h"
#include "battlefield/camera_controller.h"
#include "battlefield/map_controller.h"
#include "bots/bot_controller.h"
#include "bots/enemy_aim_controller.h"
#include "bots/human_like_aim_adaptation.h"
#include "bots/human_like_aim_controller.h"
#include "bots/human_like_bot_controller.h"
#include "bots/human_like_purchase_boost_tracker.h"
#include "bots/human_like_terrain_analyzer.h"
#include "bots/player_profile_fetcher.h"
#include "bots/win_lose_controller.h"
#include "castle/castle_build_elements.h"
#include "castle/castle_building_blocks.h"
#include "castle/damage/castle_health_controller.h"
#include "castle/drive/castle_move_controls.h"
#include "castle/editor/castle_building_controller.h"
#include "castle/works/engineers_controller.h"
#include "castle/works/timed_castle_building_controller.h"
#include "combat/projectile_castle_part_controller.h"
#include "combat/projectile_controller.h"
#include "combat/projectile_damage_show_controller.h"
#include "combat/shots/flamethrower_pooling_controller.h"
#include "core/economy/currency_controller.h"
#include "core/economy/economy_controller.h"
#include "core/economy/reward_old_users_controller.h"
#include "core/game/game_controller.h"
#include "core/game/leaderboard_controller.h"
#include "core/game/main_menu_controller.h"
#include "core/game/match_making_controller.h"
#include "core/game/so_holder.h"
#include "core/game/units_usage_tracking_controller.h"
#include "core/game_settings.h"
#include "devtools/unit_recording_override_controller.h"
#include "progression/arenas/daily_win_rewards_controller.h"
#include "progression/arenas/menu_daily_win_rewards_tracker.h"
#include "progression/arenas/rank_controller.h"
#include "progression/cards/card_controller.h"
#include "progression/cards/chest_controller.h"
#include "progression/cards/deck_controller.h"
#include "progression/training/timed_units_upgrade_controller.h"
#include "progression/training/trainers_controller.h"
#include "progression/utilities/utilities_controller.h"
#include "retention/forge/forge_controller.h"
#include "retention/forge/forge_pass_controller.h"
#include "retention/leaderboard/weekly_leaderboard_controller.h"
#include "retention/profile/profile_info_controller.h"
#include "retention/quests/quest_controller.h"
#include "retention/streak/login_streak_controller.h"
#include "retention/tutorial/tutorial_controller.h"
#include "retention/tutorial/utilities_tutorial_controller.h"
#include "sdk/analytics/analytics_controller.h"
#include "store/chain_offer/chain_offer_controller.h"
#include "store/events/monetization_event_controller.h"
#include "store/iap/forge_pass_store_controller.h"
#include "store/iap/no_rv_store_controller.h"
#include "store/iap/resources_pack_store_controller.h"
#include "store/iap/scroll_to_element.h"
#include "store/iap/store_controller.h"
#include "store/offers/iap_offers_controller.h"
#include "store/offers/pop_up_controller.h"
#include "store/offers/rewarded_ad_controller.h"
#include "store/offers/rv_buttons_controller.h"
#include "store/piggy_bank/piggy_bank_controller.h"
#include "ui/feel_controller.h"
#include "ui/panel_controller.h"
#include "ui/pause_menu_controller.h"
#include "ui/shell/particle_image_controller.h"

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
    AddAll<CastleBuildingController, DeckController, PopUpController, ScrollToElement, ForgePassStoreController,
           PanelController, MainMenuController, ConclusionController, MonetizationEvents::MonetizationEventController,
           PiggyBankController>(controllers, order);
    controllers->Add<InitializationController>()->order = std::move(order);
    return controllers;
}
