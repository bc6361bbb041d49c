#include "core/sound_players/variety.h"

#include "engine/math/random.h"

size_t Variety::Next(size_t count) {
    bool hasLast = count > 1 && last < count;
    size_t drawn = size_t(Random::ForTheEye().Range(0, int(count) - hasLast));
    return last = drawn + (hasLast && drawn >= last);
}
