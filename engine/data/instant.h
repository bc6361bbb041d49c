#pragma once
#include "engine/base/date_time.h"

class Json;

// A date of the device's clock at which something ends. It is kept with its zone: who flies to another one finds as
// much time left as there was. What counts by days is a plain DateTime, for there the calendar on the player's wall
// counts.
struct Instant : DateTime {
    Instant(DateTime date = {}) : DateTime(date) {}
};

namespace records {

template <class T>
struct Form;
template <>
struct Form<Instant> {
    static Json Write(Instant value);
    // Older saves tell no zone: there it is the device's own.
    static void Read(const Json& json, Instant& value);
};

}  // namespace records
