// The helper items on the castles of the real game.
#include "engine/draw/camera.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/controls.h"
#include "field/battle/items/general_castle_helper_item.h"
#include "field/battle/items/helper_items_controller.h"
#include "field/battle/items/helper_slot_ui.h"
#include "field/battle/items/portal_spawnable.h"
#include "field/battle/items/storm_cloud_spawnable.h"
#include "field/battle/roster/units_controller.h"
#include "field/castle/castle_manager.h"
#include "field/castle/drive/castle_movement.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/shots/flame_projectile.h"
#include "field/combat/shots/ice_block.h"
#include "field/combat/shots/laser_shooter_projectile.h"
#include "field/combat/units/agent.h"
#include "home/progression/menu_panel.h"
#include "home/progression/utilities/helper_item_info_panel.h"
#include "home/progression/utilities/menu_wheels_item.h"
#include "home/progression/utilities/utilities_panel.h"
#include "home/progression/utilities/utilities_tab_switcher.h"
#include "home/progression/utilities/wheel_info_panel.h"
#include "home/shell/top_bar_panel.h"
#include "player/purse/currency_controller.h"
#include "player/utilities/utilities_controller.h"
#include "tests/scenes/real_battle.h"
#include "ui/panel_controller.h"

namespace {

// A battle in which one castle carries a single item.
class OneItem : public RealBattle, public testing::WithParamInterface<PlayingSide> {
protected:
    void BeginWith(const std::string& id, const std::string& unit = "Wrecker") {
        TakeAlong(unit);
        auto items = HelperItemsController::Instance();
        items->overrideHelperItem = true;
        items->enemyRandomItems = false;
        (side == PlayingSide::Player ? items->equippedIDsPlayer : items->equippedIDsEnemy) = {id};
        Fight();
    }
    // Nobody has fired, but his helpers act, and the other side's turn begins.
    void EndTurnOf(PlayingSide shooter) {
        battle->currentPlayerIndex = int(shooter);
        battle->clock->timer = 0;
        ASSERT_TRUE(game.PlayUntil(1, [&] { return battle->CurrentSide() != shooter; }));
    }
    // Of the first thing that flies.
    float DamageInAir() const {
        const auto flying = battle->shots->projectiles.front();
        if (const auto flame = flying->Get<FlameProjectile>()) return flame->damageProjectile;
        if (const auto drone = flying->Get<LaserShooterProjectile>()) return drone->damageProjectile;
        return flying->Get<Projectile>()->damageProjectile;
    }
    void KeepMoment(const std::string& name) {
        KeepShot("item_" + name + (side == PlayingSide::Player ? "_player" : "_enemy"));
    }

    const PlayingSide side = GetParam(), other = OpponentOf(side);
};

TEST_P(OneItem, HasTheOnlyPlate) {
    BeginWith("SHIELD");
    KeepMoment("plate");
    std::vector<std::string> shown;
    for (const auto& plate : SceneObject::FindAll<HelperSlotUI>()) shown.push_back(plate->helperItemID);
    EXPECT_EQ(shown, std::vector<std::string>{"SHIELD"});
}

// The cannon fires at any height, and so now and then over a lower part of the walls.
TEST_P(OneItem, TearsWallsWhenItsSideFires) {
    for (const std::string id : {"CANNON", "PARA_BOMBER", "GOO_SHOOTER", "LASER"}) {
        BeginWith(id);
        const int whole = Standing(other);
        battle->currentPlayerIndex = int(side);
        for (int shot = 0; shot < 2 && Standing(other) == whole; ++shot) {
            battle->TriggerShoot();
            ShotsInAir::Ticket untilItHasStruck;
            Castle(side)->general_helperItems.front()->active = true;
            (side == PlayingSide::Player ? GlobalEvents::onPlayerFireWeapon : GlobalEvents::onEnemyFireWeapon)();
            game.PlayFor(id == "LASER" ? 2.5 : 1.2);
            KeepMoment(id);
            game.PlayFor(3.3);
        }
        EXPECT_LT(Standing(other), whole) << id;
        game.PlayFor(0.5);
        game.EnterMenu();
    }
}

TEST_P(OneItem, KeepsShotsFromItsCastle) {
    for (const std::string id : {"SHIELD", "PORTAL_MAKER", "ANTI_MISSILE"}) {
        bool isKept = false;
        const int chances = id == "ANTI_MISSILE" ? 3 : 1;  // an interceptor may fly past a fast shot
        for (int shot = 0; shot < chances && !isKept; ++shot) {
            BeginWith(id);
            EndTurnOf(side);
            ASSERT_TRUE(game.PlayUntil(10, [&] { return game.IsPlayersTurn() || battle->CanEnemyShoot(); }));
            const int whole = Standing(side);
            FireAt(Inside(side), other);
            ASSERT_GT(battle->shots->projectilesAmount, 0) << id;
            game.PlayFor(0.6);
            KeepMoment(id);
            PlayUntilAllHaveEnded(8);
            isKept = Standing(side) == whole;
            game.EnterMenu();
        }
        EXPECT_TRUE(isKept) << id;
    }
}

TEST_P(OneItem, HelpsItsUnitsBeforeTheirTurn) {
    for (const std::string id : {"HEAL", "ADRENALIN"}) {
        BeginWith(id);
        const auto units = UnitsController::Instance()->UnitsOf(side);
        for (const auto& unit : units) unit->agentHealth->health = 10;
        EndTurnOf(other);
        EXPECT_TRUE(game.PlayUntil(10, [&] {
            return std::ranges::any_of(units, [&](const auto& unit) {
                return id == "HEAL" ? unit->agentHealth->health > 10 : unit->adrenalinBuffLevel > 0;
            });
        })) << id;
        KeepMoment(id);
        game.EnterMenu();
    }
}

TEST_P(OneItem, IsNotWastedOnWhoCannotUseIt) {
    BeginWith("ADRENALIN", "Pulsar");
    const auto item = Castle(side)->general_helperItems.front();
    for (const auto& unit : std::vector(UnitsController::Instance()->UnitsOf(side)))
        if (unit->unitData->cardID != "Pulsar") unit->agentHealth->TakeDamage(100000, true);
    item->active = true;  // others may have had it before
    EndTurnOf(other);
    game.PlayFor(6);
    EXPECT_TRUE(item->active) << "a beam is as strong as ever";
}

// A ball, a flame or a drone.
TEST_P(OneItem, MakesShotsTwiceAsStrongWithAdrenalin) {
    for (const std::string unit : {"Wrecker", "Pyro", "LaserMan"}) {
        std::array<float, 2> damage{};
        for (const bool isFull : {false, true}) {
            Begin(unit);
            for (const auto& each : UnitsController::Instance()->UnitsOf(side)) {
                each->level = 0;  // opponents learn from battle to battle
                if (isFull) each->ApplyAdrenalinBuff(0);
            }
            FireAt(Inside(other), side);
            damage[isFull] = DamageInAir();
        }
        EXPECT_FLOAT_EQ(damage[1], 2 * damage[0]) << unit;
    }
}

// As soon as the portal's side fires.
TEST_P(OneItem, ReturnsBeams) {
    BeginWith("PORTAL_MAKER", "Pulsar");
    EndTurnOf(side);
    ASSERT_TRUE(game.PlayUntil(10, [&] { return game.IsPlayersTurn() || battle->CanEnemyShoot(); }));
    const int whole = Standing(side), wholeOther = Standing(other);
    FireAt(SceneObject::Find<PortalSpawnable>()->Place().Position().XY(), other);
    PlayUntilAllHaveEnded(8);
    EXPECT_EQ(Standing(side), whole);
    EXPECT_EQ(Standing(other), wholeOther);
    battle->currentPlayerIndex = int(side);
    (side == PlayingSide::Player ? GlobalEvents::onPlayerFireWeapon : GlobalEvents::onEnemyFireWeapon)();
    game.PlayFor(1.2);
    KeepMoment("beam_returned");
    game.PlayFor(3);
    EXPECT_LT(Standing(other), wholeOther);
}

TEST_P(OneItem, FreezesTheOtherCastle) {
    BeginWith("ICE_CANNON");
    EndTurnOf(side);
    ASSERT_TRUE(game.PlayUntil(3, [&] { return battle->castleMovers[size_t(other)]->isSlowed; }));
    EXPECT_FALSE(battle->castleMovers[size_t(side)]->isSlowed);
    game.PlayFor(0.5);
    KeepMoment("ICE_CANNON");
    auto block = SceneObject::Find<IceBlock>();
    ASSERT_TRUE(block);
    EXPECT_EQ(block->GetInParents<CastleManager>(), Castle(other));

    const auto& units = UnitsController::Instance();
    auto victim = units->UnitsOf(other).front(), friendly = units->UnitsOf(side).front();
    for (const auto& unit : {victim, friendly}) unit->Place().SetPosition(block->Place().Position());
    const float whole = victim->agentHealth->health, wholeFriend = friendly->agentHealth->health;
    block->Tick();
    EXPECT_LT(victim->agentHealth->health, whole);
    EXPECT_EQ(friendly->agentHealth->health, wholeFriend);
}

// Lightning reaches from a cloud high above into whoever stands in the open.
TEST_P(OneItem, StrikesWhoHasLostCover) {
    BeginWith("CLOUD_MAKER");
    const auto victim = UnitsController::Instance()->UnitsOf(other).front();
    victim->Place().SetPosition({Before(other, 1, 0).x, Castle(other)->GetMinMaxY().y});
    EndTurnOf(side);
    Ref<StormCloudSpawnable> cloud;
    ASSERT_TRUE(game.PlayUntil(5, [&] { return bool(cloud = SceneObject::Find<StormCloudSpawnable>()); }));
    ASSERT_TRUE(game.PlayUntil(10, [&] { return !cloud || !cloud->lightning[0]->points.empty(); }));
    ASSERT_TRUE(cloud) << "it has struck nobody";
    KeepMoment("CLOUD_MAKER");
    EXPECT_GT(cloud->Place().Position().y, Castle(other)->GetMinMaxY().y + 5);
    const Vec2 top = cloud->Place().Position().XY() + Vec2(0, 0.7f);
    const auto opponentsTurn = battle->enemySideIndicator->Get<UiRect>()->WorldCorners();
    EXPECT_LT(Camera::Main()->WorldToScreen(top).y, opponentsTurn[0].y) << "words hide it";
    const auto& way = cloud->lightning[0]->points;
    EXPECT_LT(Distance(way.front(), cloud->Place().Position().XY()), 0.5f);
    EXPECT_LT(Distance(way.back(), victim->Place().Position().XY()), 1);
}

INSTANTIATE_TEST_SUITE_P(OfEachSide, OneItem, testing::Values(PlayingSide::Player, PlayingSide::Enemy),
                         [](const auto& info) { return info.param == PlayingSide::Player ? "Player" : "Enemy"; });

class UtilitiesScreen : public PlayerTest {};

TEST_F(UtilitiesScreen, SellsAndEquips) {
    GameScene game;
    auto utilities = UtilitiesController::Instance();
    auto money = CurrencyController::Instance();
    auto panels = PanelController::Instance();
    for (CurrencyType type : {CurrencyType::Coin, CurrencyType::Wood, CurrencyType::Gems})
        money->ChangeAmount(type, 5000 - money->GetAmount(type), PlacementType::Helper_Unlock);
    utilities->MakeUtilitiesAvailable();
    utilities->UnlockNewlyAddedUtilities(9);
    panels->GetPanel<MenuPanel>()->OnUtilitiesButtonClicked();
    game.PlayFor(1);
    KeepShot("utilities_wheels");
    auto screen = panels->GetPanel<UtilitiesPanel>();
    EXPECT_TRUE(panels->GetPanel<WheelInfoPanel>()->isOpen);

    screen->Get<UtilitiesTabSwitcher>()->OnTabSelected(UtilitiesPanel::offensiveHelperItemTabIndex);
    game.PlayFor(0.8);
    auto info = panels->GetPanel<HelperItemInfoPanel>();
    ASSERT_TRUE(info->isOpen);
    EXPECT_FALSE(panels->GetPanel<WheelInfoPanel>()->isOpen);
    KeepShot("utilities_attack");
    const auto cannon = info->cachedData;
    const int coins = money->GetAmount(CurrencyType::Coin);
    EXPECT_TRUE(info->levelUpButton->IsInteractable());
    info->levelUpButton->onClick();
    EXPECT_EQ(money->GetAmount(CurrencyType::Coin), coins - cannon->startingPriceCoins);
    EXPECT_EQ(utilities->GetEquippedOffensiveHelperItemId(), cannon->ID);
    EXPECT_EQ(game.battle->castles[0]->general_helperItems.size(), 1u) << "it stands on the castle at once";
    info->levelUpButtonGems->onClick();
    EXPECT_EQ(utilities->GetEquippedOffensiveLevel(), 2);
    game.PlayFor(0.6);
    KeepShot("utilities_owned");

    // A wheel that is only looked at goes with the screen.
    screen->Get<UtilitiesTabSwitcher>()->OnTabSelected(UtilitiesPanel::wheelsTabIndex);
    screen->wheelsItemCards[1]->ShowCardInfo();
    EXPECT_EQ(game.battle->castleMovers[0]->activeWheel, screen->wheelsItemCards[1]->cachedData);
    TopBarPanel::OpenMenuPanel();
    EXPECT_EQ(game.battle->castleMovers[0]->activeWheel, utilities->GetEquippedWheelData());
    EXPECT_FALSE(panels->GetPanel<WheelInfoPanel>()->isOpen);
}

}  // namespace
