#include "player/catalogue/units_holder.h"

#include <algorithm>

#include "engine/base/wrapped.h"
#include "engine/math/numbers.h"
#include "player/catalogue/projectile_castle_part_controller.h"

Ref<UnitData> UnitsHolder::GetUnitDataById(std::string_view id) const {
    auto found = std::find_if(units.begin(), units.end(), [id](const auto& unit) { return unit->cardID == id; });
    return found == units.end() ? nullptr : *found;
}

int UnitsHolder::GetUnitIndexById(std::string_view id) const {
    for (size_t i = 0; i < units.size(); ++i)
        if (units[i]->cardID == id) return int(i);
    return 0;
}

Ref<UnitData> UnitsHolder::GetUnitDataByIndex(int index) const { return Wrapped(units, index); }

bool UnitsHolder::CompareRarities(std::string_view mainCardId, std::string_view compareeCardId) const {
    auto main = GetUnitDataById(mainCardId), comparee = GetUnitDataById(compareeCardId);
    return comparee->rarityDesign->rarityType < main->rarityDesign->rarityType;
}

float UnitsHolder::GetExplosionDistanceByLevel(float startingValue, int level) {
    constexpr int fullLevel = 80;
    constexpr int hardestPart = 7;
    float full = startingValue / (ProjectileCastlePartController::GetExplosionFactor(hardestPart) * 1.25f);
    auto upToFull = [&](int l) { return Remap(float(l), 0, fullLevel, startingValue, full); };
    if (level <= fullLevel) return upToFull(level);
    // From here on it grows by a third of what the first level brought.
    float step = full * (upToFull(1) / startingValue - 1);
    return full + step * 0.35f * float(level - fullLevel);
}
