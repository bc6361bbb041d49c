// The helper items on the castles of the real game.
#include "engine/draw/camera.h"
#include "engine/ui/controls.h"
#include "field/battle/items/helper_items_controller.h"
#include "field/battle/items/helper_slot_ui.h"
#include "field/battle/items/storm_cloud_spawnable.h"
#include "field/battle/roster/units_controller.h"
#include "field/castle/castle_manager.h"
#include "field/castle/drive/castle_movement.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/shots/ice_block.h"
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

class Items : public PlayerTest {
protected:
    Items() : PlayerTest({1000, 500}) {}
    static void Equip(const char* offensive, const char* defensive) {
        auto utilities = UtilitiesController::Instance();
        for (const char* id : {offensive, defensive}) {
            utilities->DiscoverHelperItem(id);
            utilities->UnlockHelperItem(id, "", "");
        }
        utilities->SetEquippedOffensiveHelperItem(offensive);
        utilities->SetEquippedDefensiveHelperItem(defensive);
        HelperItemsController::Instance()->RebuildItems();
    }
    // Few pictures of what nobody looks at.
    static bool HurryUntil(double seconds, auto condition) {
        Time::SetScale(5);
        const bool isMet = GameScene::PlayUntil(seconds / 5, condition);
        Time::SetScale(1);
        return isMet;
    }
    static void FireFirstShot(GameScene& game) {
        game.battle->alwaysStartPlayerSide = true;
        game.menu->PlayGame();
        ASSERT_TRUE(HurryUntil(60, [&] { return game.IsPlayersTurn(); }));
        auto aim = ProjectileController::Instance();
        aim->shootDir = Vec2(1, 0.6f).Normalized();
        aim->shootForce = 16;
        aim->enoughForceToFire = true;
        ASSERT_TRUE(aim->PlayerShoot());
    }
};

TEST_F(Items, LightningReachesFromTheCloudIntoItsVictim) {
    GameScene game;
    Equip("CLOUD_MAKER", "HEAL");
    FireFirstShot(game);
    // It comes for those who stand in the open, and strikes one of them.
    const auto& enemies = UnitsController::Instance()->enemyUnits;
    const Vec2 besideRoof(game.battle->castles[1]->GetMinMaxX().x - 1, game.battle->castles[1]->GetMinMaxY().y);
    enemies[0]->Place().SetPosition(besideRoof);
    Ref<StormCloudSpawnable> cloud;
    ASSERT_TRUE(HurryUntil(30, [&] { return bool(cloud = SceneObject::Find<StormCloudSpawnable>()); }));
    ASSERT_TRUE(game.PlayUntil(10, [&] { return !cloud || !cloud->lightning[0]->points.empty(); }));
    ASSERT_TRUE(cloud) << "it has struck nobody";
    KeepShot("items_lightning");
    EXPECT_LT(Camera::Main()->WorldToScreen(cloud->Place().Position().XY()).y, 0.95f * Canvas::ScreenSize().y);
    const auto& way = cloud->lightning[0]->points;
    EXPECT_LT(Distance(way.front(), cloud->Place().Position().XY()), 0.5f);
    EXPECT_TRUE(std::ranges::any_of(
        enemies, [&](const auto& unit) { return Distance(way.back(), unit->Place().Position().XY()) < 1; }));
}

// A battle in which one castle carries a single item.
class OneItem : public RealBattle, public testing::WithParamInterface<PlayingSide> {
protected:
    void BeginWith(const char* id) {
        TakeAlong("Wrecker");
        auto items = HelperItemsController::Instance();
        items->overrideHelperItem = true;
        items->enemyRandomItems = false;
        (side == PlayingSide::Player ? items->equippedIDsPlayer : items->equippedIDsEnemy) = {id};
        Fight();
    }
    // Nobody has fired, but his helpers act.
    void EndTurnOf(PlayingSide shooter) {
        battle->currentPlayerIndex = int(shooter);
        battle->TriggerShoot();
        battle->ShotEnded();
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

TEST_P(OneItem, FreezesTheOtherCastle) {
    BeginWith("ICE_CANNON");
    EndTurnOf(side);
    ASSERT_TRUE(game.PlayUntil(3, [&] { return battle->castleMovers[size_t(other)]->isSlowed; }));
    EXPECT_FALSE(battle->castleMovers[size_t(side)]->isSlowed);
    game.PlayFor(0.5);
    KeepMoment("ice");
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

INSTANTIATE_TEST_SUITE_P(OfEachSide, OneItem, testing::Values(PlayingSide::Player, PlayingSide::Enemy),
                         [](const auto& info) { return info.param == PlayingSide::Player ? "Player" : "Enemy"; });

class ItemPictures : public Items, public testing::WithParamInterface<std::pair<const char*, const char*>> {};

TEST_P(ItemPictures, ActInABattle) {
    const auto [offensive, defensive] = GetParam();
    GameScene game;
    Equip(offensive, defensive);
    const std::string name = std::string("items_") + offensive;
    FireFirstShot(game);
    HurryUntil(1.5, [] { return false; });
    KeepShot(name + "_shot");
    EXPECT_TRUE(HurryUntil(30, [&] { return game.battle->CurrentSide() == PlayingSide::Enemy; }));
    HurryUntil(1.8, [] { return false; });
    KeepShot(name + "_after");
    // The storm may have ended the battle already.
    EXPECT_TRUE(HurryUntil(60, [&] { return game.battle->shotInProgress || game.battle->endedMatch; }));
    HurryUntil(0.8, [] { return false; });
    KeepShot(name + "_defence");
    EXPECT_TRUE(HurryUntil(60, [&] { return game.IsPlayersTurn() || game.battle->endedMatch; }));
}

INSTANTIATE_TEST_SUITE_P(All, ItemPictures,
                         testing::Values(std::pair{"CANNON", "SHIELD"}, std::pair{"PARA_BOMBER", "HEAL"},
                                         std::pair{"ICE_CANNON", "ANTI_MISSILE"}, std::pair{"CLOUD_MAKER", "ADRENALIN"},
                                         std::pair{"GOO_SHOOTER", "PORTAL_MAKER"}, std::pair{"LASER", "SHIELD"}),
                         [](const auto& info) { return std::string(info.param.first); });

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
