#pragma once

#include "core/global_events.h"
#include "core/mono_singleton.h"

class CombineChildSpriteRenderers;

// How much of each castle still stands, from 1 to 0, and what follows from it.
class CastleHealthController : public MonoSingleton<CastleHealthController> {
public:
    static inline Event<PlayingSide, float, float> OnCastleDamagedVisual;  // the share before and after

    bool playerCastleDestroyed = false, enemyCastleDestroyed = false;
    Ref<CombineChildSpriteRenderers> playerBottomPart, enemyBottomPart;
    float playerHealthFactor = 0, enemyHealthFactor = 0;  // known from the first refresh on

    // Both in pixels: of the castle when it was new, and of what stands now.
    void RefreshHealth(PlayingSide playingSide, int maxHealth, int currentHealth);
    void OnCastleTakeDamage(PlayingSide playingSide);

    float HealthFactor(PlayingSide side) const {
        return side == PlayingSide::Player ? playerHealthFactor : enemyHealthFactor;
    }

protected:
    void OnInitialized() override {}

private:
    void EndCastle(PlayingSide side);
};
