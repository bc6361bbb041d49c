#pragma once
#include "engine/draw/camera.h"
#include "field/battle/roster/units_controller.h"
#include "field/combat/units/agent.h"
#include "field/combat/units/agent_health.h"
#include "player/cards/card_data.h"
#include "player/catalogue/units_holder.h"
#include "scenes/units/units.h"

// Real units without the rest of the game.
class UnitYard {
public:
    UnitYard() {
        if (!Camera::Main()) SceneObject::Create("Camera")->Add<Camera>()->Object()->tag = "MainCamera";
        auto controllers = SceneObject::Create("Controllers");
        holder = controllers->Add<UnitsHolder>();
        holder->Init();
        rosters = controllers->Add<UnitsController>();
        rosters->Init();
        AddUnits(controllers);
    }

    // One that fights, with its feet at this place.
    static Ref<Agent> Add(const std::string& id, Vec2 place, PlayingSide side = PlayingSide::Player, int level = 0) {
        auto unit = Instantiate(UnitsHolder::Instance()->GetUnitDataById(id)->unitPrefab, place);
        auto agent = unit->Get<Agent>();
        agent->Init(side, CardData(id, level));
        if (side == PlayingSide::Enemy) unit->transform.SetLocalScale(unit->transform.LocalScale() * Vec3{-1, 1, 1});
        auto rosters = UnitsController::Instance();
        (side == PlayingSide::Player ? rosters->playerUnits : rosters->enemyUnits).push_back(agent);
        return agent;
    }

    Ref<UnitsHolder> holder;
    Ref<UnitsController> rosters;
};
