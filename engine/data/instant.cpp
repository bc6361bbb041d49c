#include "engine/data/instant.h"

#include "engine/base/device_clock.h"
#include "engine/data/record.h"

namespace records {

Json Form<Instant>::Write(Instant value) {
    return value.IsNone() ? value.ToIso() : DeviceClock::ToIso(DeviceClock::ToUtc(value));
}

void Form<Instant>::Read(const Json& json, Instant& value) {
    FromJson<DateTime>(json, value);
    if (value.IsNone()) return;
    try {
        value = DeviceClock::ToLocal(DeviceClock::UtcFromIso(json.As<std::string>()));
    } catch (const std::logic_error&) {
        throw JsonError("expected a date");
    }
}

}  // namespace records
