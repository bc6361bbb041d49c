#pragma once
#include "field/battle/items/helper_item.h"

// Raises a shield in front of its castle when its owner's turn ends. It doesn't recharge while the shield stands.
class HelperShield : public HelperItem {
public:
    Ref<SceneObject> helperGeneratedShieldPrefab;  // the wall; set in the template
    bool isShieldUp = false;

    void Init(PlayingSide _playingSide, int _level) override;
    void OnTurnStarted() override;
    void OnTurnEnded() override;
    void OnMatchStarted();
    void GenerateShield();
    void OnShieldDestroyed();
};
