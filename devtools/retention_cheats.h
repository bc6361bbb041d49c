#pragma once
#include "engine/object/component.h"

class InputField;

// The cheats for what brings players back: the week's race, the login calendar, the forge and what it unlocks.
class RetentionCheats : public Component {
public:
    Ref<InputField> weekPoints, forgeExp, forgeRowDone, forgeRowStored, itemLesson;  // set by the scene

    void SetWeekPoints();
    void EndWeek();
    void WriteRivalsNames();
    // As if a day had passed since the last reward of the calendar.
    void NextDayOfStreak();
    void StoreForgeExp();
    // How the forge would hand out so much experience; it stays as it is.
    void ShowForgeRow();
    // Where to find a new item that attacks, one that defends, or a wheel.
    void BeginItemLesson();
};
