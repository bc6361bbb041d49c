#pragma once
#include <string>

#include "core/global_events.h"
#include "ui/panel.h"

class IngameCastleHealthHandler;
class IngameProfileInfo;
class Label;
struct ProfileIconData;
class UnitGrid;

// The controls and numbers of a battle: who fights, how the castles stand, which units are left, and the round.
class MainIngamePanel : public UIPanel::Panel {
public:
    // Set by the scene. Where decks are larger, only the enemy's row is shown: there is no room for both.
    Ref<IngameProfileInfo> playerProfileInfo, opponentProfileInfo;
    Ref<UnitGrid> playerUnitsGridHandler, playerUnitsGridHandlerAB, opponentUnitsGridHandler,
        opponentUnitsGridHandlerAB;
    Ref<IngameCastleHealthHandler> playerCastleHealthHandler, opponentCastleHealthHandler;
    Ref<SceneObject> roundsHolder;
    Ref<Label> roundsField;

    bool unitGridAB = false;  // decks are larger
    bool unitGridToggled = false;

    void Init() override;

    void SetProfileData(const ProfileIconData& pid, const std::string& opponentName, int opponentTrophies);
    void SetUnitsData();
    void OnCastleDamaged(PlayingSide side, float healthFactor);
    void OnUnitKOed(PlayingSide side, const std::string& unitId);
    void ToggleRounds(bool toggle);
    void UpdateRounds(int currentRound, int maxRounds);
    // Makes room while the player aims.
    void ToggleUnitGridAB(bool toggle);
};
