// Between two battles the player taps on who shall fight, how well, and with what.
#include <set>

#include "engine/ui/reach.h"
#include "field/battle/roster/units_controller.h"
#include "field/castle/drive/castle_movement.h"
#include "field/combat/units/agent.h"
#include "home/progression/cards/unit_level_up_panel.h"
#include "home/progression/cards/unit_panel.h"
#include "home/progression/cards/units_panel.h"
#include "home/progression/menu_panel.h"
#include "home/progression/training/timed_units_upgrade_controller.h"
#include "home/progression/utilities/menu_helper_item.h"
#include "home/progression/utilities/menu_wheels_item.h"
#include "home/progression/utilities/utilities_panel.h"
#include "home/progression/utilities/utilities_tab_switcher.h"
#include "player/cards/card_controller.h"
#include "player/purse/currency_controller.h"
#include "player/utilities/utilities_controller.h"
#include "tests/scenes/game_scene.h"
#include "ui/panel_controller.h"

namespace {

class Choices : public PlayerTest {
protected:
    template <class T>
    static Ref<T> Panel() {
        return PanelController::Find<T>();
    }
    void Tap(const Ref<SceneObject>& element) {
        ASSERT_TRUE(element && IsInReach(*element)) << (element ? element->name : "nothing");
        game.Press(element);
        game.PlayFor(1);
    }
    void OpenUnits() {
        Panel<MenuPanel>()->OnUnitsButtonClicked();
        game.PlayFor(1);
    }
    void TapCard(const std::string& unit) { Tap(Panel<UnitsPanel>()->FindCardObject(unit)); }

    GameScene game{[](SaveController& save) { save.Save("CurrentArenaIndex", false, 4); }};
};

TEST_F(Choices, ANewcomerTakesThePlaceOfWhomeverOneTapsOn) {
    OpenUnits();
    for (const char* newcomer : {"Bomber", "Crow"}) {
        TapCard(newcomer);
        Tap(Panel<UnitPanel>()->equipButton);
    }
    KeepShot("crew_is_full");
    TapCard("Scout");
    EXPECT_FALSE(Panel<UnitPanel>()->isOpen) << "he leaves";
    std::set<std::string> crew;
    for (const auto& unit : UnitsController::Instance()->playerUnits) crew.insert(unit->unitData->cardID);
    EXPECT_EQ(crew, (std::set<std::string>{"Wrecker", "Crow", "Bomber"}));
    TapCard("Scout");
    EXPECT_TRUE(Panel<UnitPanel>()->isOpen);
}

// A trainer takes his time for them, and gems save it.
TEST_F(Choices, SeveralLevelsComeAtOnce) {
    const auto cards = CardController::Instance();
    const auto jobs = TimedUnitsUpgradeController::Instance();
    const auto purse = CurrencyController::Instance();
    purse->ChangeAmount(CurrencyType::Gems, 900, PlacementType::None);
    for (const std::string unit : {"Scout", "Wrecker"}) {
        const bool isTrained = unit == "Scout";
        const auto card = cards->GetUnitCardData(unit);
        cards->AddPieces(unit, 100);
        purse->ChangeAmount(CurrencyType::Coin, 400 - purse->GetAmount(CurrencyType::Coin), PlacementType::None);
        const int levels = cards->GetMaxUpgradeLevels(card);
        ASSERT_GT(levels, 1);
        OpenUnits();
        TapCard(unit);
        Tap(Panel<UnitPanel>()->levelUpButton->Object());
        KeepShot("several_levels_" + unit);
        const auto offer = Panel<UnitLevelUpPanel>()->maxUpgradeOption;
        Tap((isTrained ? offer->upgradeButton : offer->upgradeWithGemsButton)->Object());
        EXPECT_EQ(purse->GetAmount(CurrencyType::Coin), 400 - cards->GetTotalCoinCostForMaxUpgrade(0, levels));
        EXPECT_EQ(purse->GetAmount(CurrencyType::Gems) == 900, isTrained);
        EXPECT_EQ(card->unusedPieces, 100 - cards->GetTotalPiecesCostForMaxUpgrade(0, levels));
        EXPECT_EQ(card->level, isTrained ? 0 : levels);
        jobs->FullyUpgrade(unit);
        game.PlayFor(1);
        EXPECT_EQ(card->level, levels);
        for (const char* other : {"Bomber", "Crow"}) jobs->StartUpgradingProgress(other, 20);  // no trainer is free
    }
}

TEST_F(Choices, TheCastleCarriesWhatWasTappedLast) {
    const auto utilities = UtilitiesController::Instance();
    utilities->MakeUtilitiesAvailable();
    for (const auto& helper : utilities->helperItemsData) utilities->UnlockHelperItem(helper->ID, "", "");
    for (const auto& wheel : utilities->wheelsData) utilities->UnlockWheel(wheel->ID, "");
    Panel<MenuPanel>()->OnUtilitiesButtonClicked();
    game.PlayFor(1);
    const auto screen = Panel<UtilitiesPanel>();
    for (size_t card : {2, 1}) {
        for (const auto& tab : screen->Get<UtilitiesTabSwitcher>()->tabs) {
            Tap(tab->Object());
            const bool isWheel = tab->index == UtilitiesPanel::wheelsTabIndex;
            Tap(isWheel ? screen->wheelsItemCards[card]->Object() : screen->helperItemCards[card]->Object());
        }
        KeepShot("castle_carries_" + std::to_string(card));
        EXPECT_EQ(game.battle->castleMovers[0]->activeWheel, utilities->GetWheelsData()[card]);
        EXPECT_EQ(utilities->GetEquippedWheelData(), utilities->GetWheelsData()[card]);
        EXPECT_EQ(utilities->GetEquippedOffensiveHelperItemData(), utilities->GetOffensiveHelperItemsData()[card]);
        EXPECT_EQ(utilities->GetEquippedDefensiveHelperItemData(), utilities->GetDefensiveHelperItemData()[card]);
    }
}

}  // namespace
