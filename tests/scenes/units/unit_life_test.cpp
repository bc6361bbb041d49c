// A unit's life in battle: how much it bears, what befalls it, and what its death means for its side.
#include <gmock/gmock.h>

#include "core/save/save_controller.h"
#include "engine/draw/renderers.h"
#include "engine/physics/box_collider.h"
#include "engine/physics/layers.h"
#include "field/battle/roster/mvp_tracker.h"
#include "field/battle/rounds_and_shots_limit.h"
#include "player/career/win_lose_controller.h"
#include "player/catalogue/projectile_data.h"
#include "player/lessons/tutorial_controller.h"
#include "tests/engine/data/player_folder.h"
#include "tests/engine/object/world.h"
#include "tests/scenes/units/unit_yard.h"

namespace {

using testing::ElementsAre;

class UnitLife : public WorldTest {
protected:
    template <class Controller>
    Ref<Controller> With() {
        auto controller = SceneObject::Create("Controller")->Add<Controller>();
        controller->Init();
        return controller;
    }
    PlayerFolder folder;
    UnitYard yard;
};

TEST_F(UnitLife, WeakOpponentsHaveWeakUnits) {
    auto save = SceneObject::Create("Save")->Add<Mistvale::GameDataManager>();
    save->data = std::make_unique<Mistvale::GameData>();
    save->Object()->Add<SaveController>();
    auto plan = With<WinLoseController>();
    auto tutorial = With<TutorialController>();
    struct Case {
        int bot, lesson;
        float share;
    };
    float whole = yard.holder->GetUnitDataById("Scout")->health;
    for (auto [bot, lesson, share] : {Case{0, 15, 0.6f}, {1, 15, 0.6f}, {2, 15, 0.7333f}, {7, 15, 1}, {7, 4, 0.6f}}) {
        plan->currentBotIndex = bot;
        tutorial->tutorialIndex = lesson;
        EXPECT_NEAR(yard.Add("Scout", {}, PlayingSide::Enemy)->agentHealth->maxHealth, whole * share, 0.01f) << bot;
        EXPECT_EQ(yard.Add("Scout", {}, PlayingSide::Player)->agentHealth->maxHealth, whole);
    }
    EXPECT_GT(yard.Add("Scout", {}, PlayingSide::Player, 5)->agentHealth->maxHealth, whole);
}

TEST_F(UnitLife, WoundsStayWhenTheMaximumGrows) {
    auto health = yard.Add("Wrecker", {})->agentHealth;
    health->SetUpHealth(100, false);
    health->TakeDamage(40, false);
    health->SetUpHealth(150, true);
    EXPECT_EQ(health->health, 110);
    health->TakeDamage(-500, false);
    EXPECT_TRUE(health->IsAtMaxHealth());

    health->SetUpHealth(100, false);
    health->TakeDamage(10, false);
    EXPECT_FLOAT_EQ(health->GetVampireHealAmount(), 10);
    health->TakeDamage(70, false);
    EXPECT_FLOAT_EQ(health->GetVampireHealAmount(), 35);
}

TEST_F(UnitLife, DancingAndAdrenalinEndWithTheOwnTurn) {
    auto unit = yard.Add("Wrecker", {});
    unit->SetUnitStatus(UnitStatus::DANCING);
    unit->ApplyAdrenalinBuff(2);
    EXPECT_TRUE(unit->effects[0]->IsActive());
    EXPECT_TRUE(unit->meshHolder->GetInChildren<SpriteRenderer>()->material);

    GlobalEvents::onTurnEnd(PlayingSide::Enemy);
    EXPECT_EQ(unit->unitStatus, UnitStatus::DANCING);
    EXPECT_EQ(unit->adrenalinBuffLevel, 3);
    GlobalEvents::onTurnEnd(PlayingSide::Player);
    EXPECT_EQ(unit->unitStatus, UnitStatus::NORMAL);
    EXPECT_EQ(unit->adrenalinBuffLevel, 0);
    EXPECT_FALSE(unit->effects[0]->IsActive());
    EXPECT_FALSE(unit->meshHolder->GetInChildren<SpriteRenderer>()->material);
}

TEST_F(UnitLife, TheDeadLeaveTheirShotsToOthers) {
    auto limit = With<RoundsAndShotsLimit>();
    limit->abActive = true;
    std::vector<Ref<Agent>> units;
    for (const char* id : {"Wrecker", "Scout", "Bomber"}) units.push_back(yard.Add(id, {}, PlayingSide::Enemy));
    int deaths = 0;
    units[0]->agentHealth->onDeath.Add(units[0], std::function<void()>([&] { ++deaths; }));

    units[0]->UpdateShotsLeft(-1);
    units[0]->agentHealth->TakeDamage(1000, true);
    units[0]->agentHealth->TakeDamage(1000, true);
    EXPECT_EQ(deaths, 1);
    EXPECT_THAT(yard.rosters->enemyUnits, ElementsAre(units[1], units[2]));
    EXPECT_EQ(units[1]->shotsLeft, 4);  // one for each
    EXPECT_EQ(units[2]->shotsLeft, 4);

    units[1]->agentHealth->TakeDamage(1000, true);
    EXPECT_EQ(units[2]->shotsLeft, 8);
    units[2]->agentHealth->TakeDamage(1000, true);  // nobody is left to take them
    Frames(250);
    EXPECT_FALSE(units[0]);
}

TEST_F(UnitLife, TheVampireFeedsTheWounded) {
    auto friendly = yard.Add("Wrecker", {});
    yard.Add("Scout", {});  // is well already
    auto vampire = yard.Add("Vampire", {});
    friendly->agentHealth->SetUpHealth(100, false);
    friendly->agentHealth->TakeDamage(80, false);
    EXPECT_FALSE(yard.rosters->VampireHealUnits(PlayingSide::Player));  // it has not fired

    vampire->ShowShotRecoil(0);
    EXPECT_FALSE(yard.rosters->VampireHealUnits(PlayingSide::Enemy));
    EXPECT_TRUE(yard.rosters->VampireHealUnits(PlayingSide::Player));
    EXPECT_EQ(friendly->agentHealth->health, 55);
    EXPECT_FALSE(yard.rosters->VampireHealUnits(PlayingSide::Player));
}

// Which of a unit's points lie behind a wall decides whether it can be seen.
TEST_F(UnitLife, IsExposedWhenTheWallsAreGone) {
    auto unit = yard.Add("Wrecker", {}, PlayingSide::Enemy);
    EXPECT_TRUE(UnitsController::IsExposed(unit, PlayingSide::Player));
    auto wall = SceneObject::Create("Wall");
    wall->layer = Layers::EnemyCastle;
    auto box = wall->Add<BoxCollider>();
    for (auto [open, isExposed] : {std::pair{0, false}, {2, false}, {3, true}}) {
        while (unit->exposedPointsParent->ChildCount() > 0) Destroy(unit->exposedPointsParent->Child(0));
        for (int i = 0; i < 10; ++i)
            SceneObject::Create("Point", unit->exposedPointsParent)->transform.SetPosition({float(i), 0});
        box->SetBox({float(open) + 4.5f, 0}, {10, 1});
        EXPECT_EQ(UnitsController::IsExposed(unit, PlayingSide::Player), isExposed) << open;
        EXPECT_EQ(yard.rosters->GetAllExposed(PlayingSide::Enemy).size(), isExposed);
    }
}

TEST_F(UnitLife, AveragesAreThoseOfTheOtherSide) {
    yard.Add("Wrecker", {})->agentHealth->SetUpHealth(50, false);
    yard.Add("Scout", {})->agentHealth->SetUpHealth(100, false);
    yard.Add("Scout", {}, PlayingSide::Enemy)->agentHealth->SetUpHealth(30, false);
    EXPECT_EQ(yard.rosters->GetAverageHealthForSide(PlayingSide::Enemy), 75);
    EXPECT_EQ(yard.rosters->GetAverageHealthForSide(PlayingSide::Player), 30);
    EXPECT_EQ(yard.rosters->GetAverageHealthForSide(PlayingSide::None), 0);

    // A barrage counts for three.
    auto barrager = yard.Add("Barrager", {});
    const ProjectileData& data = *barrager->unitData->projectileData;
    EXPECT_EQ(data.amount, 7);
    EXPECT_FLOAT_EQ(yard.rosters->GetUnitEffectiveDamage(barrager), 3 * data.damage);
}

TEST_F(UnitLife, TheMostValuableUnitHasDoneTheMost) {
    auto tracker = MVPTracker::Instance();
    EXPECT_FALSE(tracker->GetMVP(PlayingSide::Player));
    yard.Add("Wrecker", {3, 1});
    auto scout = yard.Add("Scout", {5, 1});
    EXPECT_EQ(tracker->GetMVP(PlayingSide::Player)->unitId, "Wrecker");  // nobody has scored: the first
    EXPECT_FALSE(tracker->GetMVP(PlayingSide::Enemy));

    tracker->TrackUnitKill("Scout");
    tracker->TrackCastleDamage("Wrecker", 40);
    tracker->TrackCastleDamage("Nobody", 90);
    tracker->SetUnitKillPointsForAll(3);
    EXPECT_EQ(tracker->GetMVP(PlayingSide::Player)->totalPoints, 40);
    tracker->TrackUnitKill("Scout");
    auto best = tracker->GetMVP(PlayingSide::Player);
    EXPECT_EQ(best->unitId, "Scout");
    EXPECT_EQ(best->totalPoints, 66);
    EXPECT_EQ(best->position, scout->Place().Position());

    auto room = SceneObject::Create("Room");
    room->transform.SetPosition({8, 2});
    scout->Object()->SetParent(room);
    scout->agentHealth->TakeDamage(1000, true);
    Frames(80);
    EXPECT_NEAR(tracker->GetMVP(PlayingSide::Player)->position.x, 8, 1e-4f);  // its tombstone
}

}  // namespace
