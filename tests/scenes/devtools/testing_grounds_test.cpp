#include "devtools/testing_grounds/unit_destruction_testing_grounds_balance_overrides.h"
#include "devtools/testing_grounds/unit_destruction_testing_grounds_castle_grid_builder.h"
#include "devtools/testing_grounds/unit_destruction_testing_grounds_harness.h"
#include "devtools/testing_grounds/unit_destruction_testing_grounds_runner.h"
#include "engine/ui/input_field.h"
#include "engine/ui/label.h"
#include "field/battle/roster/units_controller.h"
#include "field/battle/unit_destruction_testing_grounds_runtime.h"
#include "field/castle/castle_manager.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/units/agent.h"
#include "field/combat/units/agent_health.h"
#include "home/progression/menu_panel.h"
#include "home/shell/settings_panel.h"
#include "player/catalogue/projectile_data.h"
#include "player/catalogue/units_holder.h"
#include "tests/scenes/devtools/developer_game.h"
#include "ui/panel_controller.h"

using Balance = UnitDestructionTestingGroundsBalanceOverrides;
using GridBuilder = UnitDestructionTestingGroundsCastleGridBuilder;
using Runtime = UnitDestructionTestingGroundsRuntime;

namespace {

TEST(TestCastle, IsAPlainBlockInTheMiddleOfItsGrid) {
    struct Case {
        int width, height, tier;
        int left, right, top, level;
    };
    for (const Case& c : {Case{6, 6, 1, 7, 12, 5, 1},
                          {0, -3, 0, 10, 10, 0, 1},
                          {5, 2, 3, 8, 12, 1, 3},
                          {17, 1, 1, 2, 18, 0, 1},
                          {40, 40, 500, 1, 18, 17, 99}}) {
        const CastleGrid grid = GridBuilder::BuildGrid(c.width, c.height, c.tier);
        EXPECT_EQ(int(grid.Blocks().size()), (c.right - c.left + 1) * (c.top + 1)) << c.width;
        for (CastleGrid::Cell corner : {CastleGrid::Cell{c.left, 0}, {c.right, c.top}})
            EXPECT_EQ(grid.At(corner), c.level) << c.width;
    }
}

class TestingGrounds : public DeveloperGame {
protected:
    void Open(std::set<std::string> units) {
        panel = keys->testingGrounds;
        harness = panel->harness;
        harness->selectedUnitIds = std::move(units);
        Press('T');
        RunningGame::PlayFor(0.5);
    }
    float Standing() const { return harness->TryGetSelectedCastleHealthPercent()->percent; }
    std::string UnitOf(int lane) const { return harness->lanes.at(size_t(lane)).unit->unitData->cardID; }
    // As somebody does it.
    static void Write(const Ref<InputField>& field, const std::string& value) {
        field->Focus();
        field->SetText(value);
        InputField::LetGo();
    }
    // Its number.
    void Write(int number, const std::string& value) { Write(panel->numbers.places.at(size_t(number)), value); }

    Ref<TestingGroundsPanel> panel;
    Ref<UnitDestructionTestingGroundsHarness> harness;
};

TEST_F(TestingGrounds, GiveEachUnitALaneAndLeadThroughThem) {
    Open({"Bomber", "Sniper", "Wrecker", "nobody"});
    ASSERT_EQ(harness->lanes.size(), 3u);
    EXPECT_EQ(UnitOf(0), "Wrecker");  // in the order of the catalogue
    EXPECT_EQ(UnitOf(2), "Sniper");
    EXPECT_EQ(harness->lanes[1].laneRoot->name, "Lane_01_Bomber");
    EXPECT_TRUE(UnitsController::Instance()->enemyUnits.empty()) << "the castles have garrisons";
    EXPECT_EQ(Standing(), 100);
    KeepShot("testing_grounds");

    harness->Prev();
    EXPECT_EQ(harness->index, 2);
    EXPECT_EQ(ProjectileController::Instance()->tempAgent, harness->lanes[2].unit);
    EXPECT_EQ(harness->GetSelectedUnitLabelText(), "Sniper (lvl 1)");
    Input::TellKey(Key::Right, true);
    RunningGame::PlayFor(0.1);
    EXPECT_EQ(harness->index, 0);

    harness->selectedUnitIds = {"Bomber"};
    harness->RefreshSelected();
    ASSERT_EQ(harness->lanes.size(), 1u);
    EXPECT_EQ(UnitOf(0), "Bomber");
}

TEST_F(TestingGrounds, BuildCastlesOfAnySize) {
    Open({"Bomber"});
    const auto size = [this] {
        const auto castle = harness->lanes[0].castleRoot->GetInChildren<CastleManager>();
        const Vec2 x = castle->GetMinMaxX(), y = castle->GetMinMaxY();
        return Vec2(x.y - x.x, y.y - y.x);
    };
    const Vec2 usual = size();
    Write(panel->castleHeightChunks, "3");
    RunningGame::PlayFor(0.5);
    KeepShot("testing_grounds_low");
    EXPECT_EQ(size().x, usual.x);
    EXPECT_LT(size().y, 0.7f * usual.y);
    Write(panel->castleWidthChunks, "3");
    EXPECT_LT(size().x, 0.7f * usual.x);
}

TEST_F(TestingGrounds, LetAUnitFireWithoutEnd) {
    Open({"Bomber"});
    const int turns = game->battle->turnCounter;
    float before = Standing();
    for (int shot = 0; shot < 2; ++shot) {
        harness->Fire();
        RunningGame::PlayFor(4);
        EXPECT_LT(Standing(), before - 1);
        before = Standing();
    }
    KeepShot("testing_grounds_shot");
    EXPECT_TRUE(ProjectileController::Instance()->canFire);
    EXPECT_FALSE(game->battle->shotInProgress);
    EXPECT_FALSE(game->battle->endedMatch);
    EXPECT_EQ(game->battle->turnCounter, turns);

    harness->Regenerate();
    RunningGame::PlayFor(0.5);
    EXPECT_EQ(Standing(), 100);
}

TEST_F(TestingGrounds, TryOtherNumbersWithoutTouchingTheGame) {
    Open({"Bomber"});
    const auto usual = UnitsHolder::Instance()->GetUnitDataById("Bomber");
    const auto unit = harness->SelectedUnit();
    const float health = usual->health, radius = usual->projectileData->explosionRadius;
    Write(0, "100");
    Write(3, "0.5");
    panel->unitLevel->SetText("4");
    panel->ChangeUnitLevel("");
    EXPECT_FLOAT_EQ(unit->agentHealth->maxHealth, 130);
    EXPECT_EQ(ProjectileController::Instance()->projectileData->explosionRadius, 0.5f);
    EXPECT_EQ(usual->health, health);
    EXPECT_EQ(usual->projectileData->explosionRadius, radius);

    harness->RefreshSelected();  // the next one of its kind has them too
    EXPECT_EQ(harness->SelectedUnit()->unitData->projectileData->explosionRadius, 0.5f);
    EXPECT_EQ(harness->SelectedUnit()->level, 3);
    panel->ForgetNumbers();
    EXPECT_EQ(harness->SelectedUnit()->unitData, usual);
    Write(3, "much");
    EXPECT_EQ(harness->SelectedUnit()->unitData->projectileData->explosionRadius, radius);
}

TEST_F(TestingGrounds, LeaveNothingBehind) {
    Open({"Bomber"});
    harness->Fire();
    EXPECT_TRUE(Runtime::IsActive);
    EXPECT_FALSE(MenuPanel::Instance->isOpen);
    Input::TellKey(Key::Escape, true);
    RunningGame::PlayFor(0.1);
    EXPECT_FALSE(PanelController::Find<SettingsPanel>()->isOpen);
    BeginAnew();
    EXPECT_FALSE(Runtime::IsActive);
    EXPECT_FALSE(ProjectileController::Instance()->IsFreeFireTestingActive());
    EXPECT_TRUE(MenuPanel::Instance->isOpen);
    EXPECT_TRUE(game->battle->castles[1]);
}

}  // namespace
