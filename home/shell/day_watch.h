#pragma once
#include "engine/base/date_time.h"
#include "engine/object/component.h"

// Tells everybody that a new day has begun while the menu is open: GlobalEvents::OnDailyTimerReset. Nobody is disturbed
// in a battle, nor while one pays.
class DayWatch : public Component {
public:
    void OnWoken() override;
    void OnFrame() override;

private:
    DateTime today;
};
