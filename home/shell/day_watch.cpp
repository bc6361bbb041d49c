#include "home/shell/day_watch.h"

#include "core/global_events.h"
#include "home/result/conclusion_controller.h"
#include "sdk/network_date_time.h"

using Mistvale::NetworkDateTime;

void DayWatch::OnWoken() { today = NetworkDateTime::Now().Date(); }

void DayWatch::OnFrame() {
    const DateTime date = NetworkDateTime::Now().Date();
    if (date == today || ConclusionController::IsPayingOut()) return;
    today = date;
    GlobalEvents::OnDailyTimerReset();
    onDayBegun();
}
