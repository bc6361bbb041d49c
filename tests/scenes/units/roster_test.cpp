// The player's roster, and the row of buttons that follows it.
#include <gmock/gmock.h>

#include "core/save/game_data_manager.h"
#include "core/save/save_controller.h"
#include "engine/ui/layout.h"
#include "field/battle/roster/unit_selector.h"
#include "player/cards/card_controller.h"
#include "scenes/kit/ui.h"
#include "tests/engine/data/player_folder.h"
#include "tests/engine/object/world.h"
#include "tests/scenes/units/unit_yard.h"
#include "ui/kit/background.h"

namespace {

class Roster : public WorldTest {
protected:
    Roster() {
        auto save = SceneObject::Create("Save")->Add<Mistvale::GameDataManager>();
        save->data = std::make_unique<Mistvale::GameData>();
        save->Object()->Add<SaveController>();
        SceneObject::Create("Cards")->Add<CardController>()->Init();

        Ui screen = Ui::Screen("Screen");
        auto bar = screen.Box("Bar");
        bar.Add<GridLayout>();
        yard.rosters->unitSelectorParent = bar.Object();
        yard.rosters->unitSelectorGO = MakeButton(screen);
        for (const char* id : {"Wrecker", "Scout", "Bomber"}) {
            auto place = SceneObject::Create("Place");
            SceneObject::Create("Stand", place);
            yard.rosters->SpawnUnit(place, PlayingSide::Player, yard.holder->GetUnitIndexById(id), place);
        }
    }

    static Ref<SceneObject> MakeButton(Ui screen) {
        auto button = screen.Button("", Look::Common).Hidden();
        auto selector = button.Add<UnitSelector>();
        selector->selector = button.Box("Chosen").Object();
        selector->shotsHolder = button.Box("Shots").Object();
        selector->unitUnavaiableHolder = button.Box("Spent").Object();
        selector->unitImage = button.Picture("icons/star");
        selector->background = button.Box("Plate").Add<Tessaro::Background>();
        selector->levelText = button.Text("");
        selector->shotsText = button.Text("");
        return button.Object();
    }

    std::vector<std::string> Buttons() const {
        std::vector<std::string> ids;
        for (auto& button : yard.rosters->unitSelectors) {
            auto selector = button->Get<UnitSelector>();
            ids.push_back(selector->cachedUnitData->cardID + (selector->selector->IsActive() ? "!" : ""));
        }
        return ids;
    }

    PlayerFolder folder;
    UnitYard yard;
};

TEST_F(Roster, ButtonsFollowTheLiving) {
    EXPECT_EQ(yard.rosters->GetSelectedPlayerUnit(), 2);  // the one who came last
    EXPECT_THAT(Buttons(), testing::ElementsAre("Wrecker", "Scout", "Bomber!"));
    EXPECT_EQ(yard.rosters->GetSelectedPlayerUnitID(), "Bomber");

    yard.rosters->playerUnits[0]->agentHealth->TakeDamage(1000, true);
    EXPECT_THAT(Buttons(), testing::ElementsAre("Scout", "Bomber!"));
    EXPECT_EQ(yard.rosters->GetSelectedPlayerUnit(), 1);
    yard.rosters->playerUnits[1]->agentHealth->TakeDamage(1000, true);
    EXPECT_EQ(yard.rosters->GetSelectedPlayerUnit(), 0);
    EXPECT_THAT(Buttons(), testing::ElementsAre("Scout!"));
    yard.rosters->playerUnits[0]->agentHealth->TakeDamage(1000, true);
    EXPECT_EQ(yard.rosters->GetSelectedPlayerUnit(), -1);
    EXPECT_EQ(yard.rosters->GetSelectedPlayerUnitID(), "NULL");
    Frames(2);
}

TEST_F(Roster, KeepsTheChosenSoldierWhenAComradeFalls) {
    yard.rosters->selectedPlayerUnit = 1;
    yard.rosters->playerUnits[0]->agentHealth->TakeDamage(1000, true);
    yard.rosters->GetSelectedPlayerUnit();
    EXPECT_THAT(Buttons(), testing::ElementsAre("Scout!", "Bomber"));
}

TEST_F(Roster, StandsInItsRoomsUntilTheCastleIsBuiltAnew) {
    auto unit = yard.rosters->playerUnits[0];
    EXPECT_EQ(unit->Object()->Parent()->name, "Stand");
    EXPECT_EQ(unit->Place().LocalPosition(), Vec3(0, 0.0375f));
    yard.rosters->RemoveAllUnits();
    EXPECT_FALSE(unit);
    EXPECT_TRUE(Buttons().empty());
}

}  // namespace
