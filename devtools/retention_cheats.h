#pragma once
#include "engine/object/component.h"

class InputField;

// The cheats for what brings players back: the week's race, the login calendar and the forge.
class RetentionCheats : public Component {
public:
    Ref<InputField> weekPoints, forgeExp, forgeRowDone, forgeRowStored;  // set by the scene

    void SetWeekPoints();
    void EndWeek();
    void WriteRivalsNames();
    // As if a day had passed since the last reward of the calendar.
    void NextDayOfStreak();
    void StoreForgeExp();
    // How the forge would hand out so much experience; it stays as it is.
    void ShowForgeRow();
};
