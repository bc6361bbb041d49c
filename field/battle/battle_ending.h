#pragma once
#include "core/global_events.h"
#include "engine/object/component.h"

// How a battle ends for the eye: why it ended, who celebrates, and the best soldier of a victory.
class BattleEnding : public Component {
public:
    // Set by the scene; all of it may be absent.
    Ref<SceneObject> endingInfoScreen, castleDestroyedInfo, soldiersKilledInfo, unitsAndCastleDestroyedInfo;
    Ref<SceneObject> roundOverScreen;

    bool isOver = false;  // the result has the word

    Routine ShowEndingReason(bool win, bool unitsDestroyed);
    Routine ShowRoundsEnding();

private:
    static bool BeginEnding(bool win);
    static void TellFeats();
    Routine BlowUnitsAway(PlayingSide loser);
    void ShowEndingInfo(bool win, bool unitsDestroyed);
    Routine StartCelebration(bool win);
    Routine Fireworks(bool win);
    Routine Conclude(bool win);
    Routine ShowMVPZoom();
    static void SetCurrentMVP();
};
