#pragma once

// What a shot may carry on top of its usual strength. Adrenalin shuts the others out.
enum class BoostEffect { NONE, DAMAGE, EXPLOSION, ADRENALIN };

// How much stronger a shot is whose unit had adrenalin of this level.
struct AdrenalinBuff {
    float damage, radius;
    float bottomDamage;  // comes on top

    explicit AdrenalinBuff(int level) {
        const auto steps = float(level - 1);
        damage = 2 + 0.5f * steps;
        radius = 1.2f + 0.1f * steps;
        bottomDamage = 0.5f + 0.2f * steps;
    }
};
