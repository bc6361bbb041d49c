#pragma once
#include "engine/math/vector.h"
#include "field/battle/items/helper_item.h"

// Opens a portal in front of its castle for each of the opponent's turns.
class HelperPortal : public HelperItem {
public:
    // Set in the template.
    Ref<SceneObject> helperGeneratedShieldPrefab;  // the portal
    Ref<SceneObject> portalMakerParticlePosition;

    bool isPortalUp = false;

    void Init(PlayingSide _playingSide, int _level) override;
    void OnTurnEnded() override;
    void OnMatchStarted();
    void GeneratePortal();

private:
    Routine Open(Vec3 at);
};
