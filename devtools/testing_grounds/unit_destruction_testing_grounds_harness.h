#pragma once
#include <optional>
#include <set>

#include "devtools/testing_grounds/unit_destruction_testing_grounds_params.h"
#include "engine/draw/camera.h"

class CastleManager;
class UnitDestructionTestingGroundsRunner;

// Leads a developer from lane to lane of the testing grounds. The unit of the selected one can be fired like in a
// battle, as often as wanted.
class UnitDestructionTestingGroundsHarness : public Component {
public:
    using Lane = UnitDestructionTestingGroundsLane;
    struct CastleHealth {
        float percent = 0;
        int currentAlphaCount = 0, totalAlphaCount = 0;  // in pixels
    };

    // Set by the scene.
    Ref<UnitDestructionTestingGroundsRunner> runner;
    Ref<VirtualCamera> vcam;

    std::vector<Lane> lanes;
    std::set<std::string> selectedUnitIds;  // who gets a lane at the next refresh
    int index = 0;
    Event<> onLaneSelected;

    void SetLanes(std::vector<Lane> newLanes);
    void SetCameraOffsets(float offsetX, float offsetY) { cameraOffset = {offsetX, offsetY}; }
    void SelectLaneByIndex(int newIndex);
    void SelectLaneByUnitId(const std::string& cardId);
    void Next() { Step(1); }
    void Prev() { Step(-1); }
    void Regenerate();
    void RefreshSelected();
    // Full power at the middle of the castle: the same shot for everybody.
    void Fire();
    void Leave();

    Ref<Agent> SelectedUnit() const { return lanes.empty() ? nullptr : lanes[size_t(index)].unit; }
    std::string GetSelectedUnitLabelText() const;
    // Of what still stands. None while there is no castle.
    std::optional<CastleHealth> TryGetSelectedCastleHealthPercent() const;

    void OnFrame() override;
    void OnDestroyed() override;

private:
    Ref<CastleManager> Castle() const;
    void Step(int by);
    void PointAtUnit() const;
    void LookAtLane() const;

    Vec2 cameraOffset;
};
