#include "field/battle/items/helper_cloud_maker.h"

#include <algorithm>

#include "field/battle/battle_controller.h"
#include "field/battle/items/general_castle_helper_item.h"
#include "field/battle/items/storm_cloud_spawnable.h"
#include "field/battle/roster/units_controller.h"
#include "field/battlefield/camera_controller.h"
#include "field/castle/castle_maker.h"
#include "field/castle/castle_manager.h"
#include "field/combat/blasts.h"
#include "field/combat/units/agent.h"

void HelperCloudMaker::OnTurnEnded() {
    auto units = UnitsController::Instance();
    if (!units || _exposureScanCo.IsRunning()) return;
    const auto& pool = units->OpponentsOf(playingSide);
    if (!pool.empty()) _exposureScanCo = Start(CheckExposureStaggered(pool, playingSide));
}

Routine HelperCloudMaker::CheckExposureStaggered(std::vector<Ref<Agent>> pool, PlayingSide side) {
    constexpr float seconds = 2;  // more before the next turn
    bool isAnyExposed = false;
    int checked = 0;
    for (const auto& unit : pool) {
        if (!unit || !unit->Object()->IsActiveInHierarchy()) continue;
        isAnyExposed = UnitsController::IsExposed(unit, side);
        if (isAnyExposed) break;
        if (++checked % std::max(exposureChecksPerFrame, 1) == 0) co_await NextFrame();
    }
    if (!isAnyExposed || !IsArmed()) co_return;
    if (auto battle = BattleController::Instance()) battle->additionalDelayAfterTurnEnd = seconds;
    GenerateCloud();
}

void HelperCloudMaker::GenerateCloud() {
    constexpr float above = 5;
    auto castle = Blasts::CastleOf(OpponentOf(playingSide));
    if (!castle) return;
    auto cloud = Instantiate(helperGeneratedShieldPrefab, Place().Position())->Get<StormCloudSpawnable>();
    cloud->Init(playingSide, level);
    const float height = castle->castleMaker->GetWorldHeight();
    cloud->SetTargetAndTravel(castle->Place().Position() + Vec3(0, height + above));
    SpendShot();
    // However high the castle is, the cloud shall be seen above it, and below the words that it is the opponent's turn.
    const float room = above + 0.2f * height;
    if (auto camera = CameraController::Instance()) camera->CastlePosition(castle, 0.4f, room, room);
}
