#pragma once
#include "engine/base/date_time.h"
#include "engine/object/component.h"
#include "engine/object/event.h"

// Tells everybody that a new day has begun while the menu is open: GlobalEvents::OnDailyTimerReset. Nobody is disturbed
// in a battle, nor while one pays.
class DayWatch : public Component {
public:
    static inline Event<> onDayBegun;  // for everybody: whatever shows something of the day looks at it again

    void OnWoken() override;
    void OnFrame() override;

private:
    DateTime today;
};
