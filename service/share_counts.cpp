#include "service/share_counts.h"

#include "engine/base/device_clock.h"
#include "service/kept.h"

namespace {

std::string Today() { return DeviceClock::Now().Text("yyyy-MM-dd"); }

}  // namespace

void ShareCounts::Shares::Begin(const std::string& today) {
    if (day == today) return;
    day = today;
    daily = 0;
}

bool ShareCounts::Count(const Json& entry) {
    const Json* from = entry.Find("from");
    if (!from || !from->Is<std::string>() || from->As<std::string>().empty()) return false;
    std::lock_guard lock(mutex);
    auto all = Kept::Read<All>(file);
    Shares& shares = all[from->As<std::string>()];
    shares.Begin(Today());
    ++shares.daily;
    ++shares.lifeTime;
    Kept::Write(file, all);
    return true;
}

Json ShareCounts::Of(const std::string& player) {
    std::lock_guard lock(mutex);
    Shares shares = Kept::Read<All>(file)[player];
    shares.Begin(Today());
    return Json::Object{{"daily", shares.daily}, {"lifeTime", shares.lifeTime}};
}
