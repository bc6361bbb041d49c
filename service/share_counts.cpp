#include "service/share_counts.h"

#include "engine/base/device_clock.h"
#include "engine/data/paths.h"
#include "engine/data/record.h"

namespace {

std::string Today() { return DeviceClock::Now().Text("yyyy-MM-dd"); }

}  // namespace

void ShareCounts::Shares::Begin(const std::string& today) {
    if (day == today) return;
    day = today;
    daily = 0;
}

ShareCounts::All ShareCounts::Read() const {
    const auto text = ReadFile(folder / "shares.json");
    return text ? FromText<All>(*text) : All();
}

bool ShareCounts::Count(const Json& entry) {
    const Json* from = entry.Find("from");
    if (!from || !from->Is<std::string>() || from->As<std::string>().empty()) return false;
    std::lock_guard lock(mutex);
    All all = Read();
    Shares& shares = all[from->As<std::string>()];
    shares.Begin(Today());
    ++shares.daily;
    ++shares.lifeTime;
    std::filesystem::create_directories(folder);
    WriteFile(folder / "shares.json", ToText(all));
    return true;
}

Json ShareCounts::Of(const std::string& player) {
    std::lock_guard lock(mutex);
    Shares shares = Read()[player];
    shares.Begin(Today());
    return Json::Object{{"daily", shares.daily}, {"lifeTime", shares.lifeTime}};
}
