#pragma once
#include "engine/object/event.h"

enum class PlayingSide { Player = 0, Enemy = 1, None = 2 };
constexpr PlayingSide OpponentOf(PlayingSide side) {
    return side == PlayingSide::Player ? PlayingSide::Enemy : PlayingSide::Player;
}
// Towards the opponent: the player stands on the left.
constexpr float Forward(PlayingSide side) { return side == PlayingSide::Player ? 1 : -1; }

// What happens in a battle, for everybody who wants to know. The events outlive the scenes;
// their listeners don't.
struct GlobalEvents {
    static inline Event<> onPlayerDead, onPlayerWin;
    static inline Event<> onPlayerFireWeapon, onEnemyFireWeapon;
    static inline Event<> OnMatchStarted;
    static inline Event<PlayingSide> onTurnStart;
    static inline Event<PlayingSide> onTurnEnd;               // the side whose shot ended
    static inline Event<PlayingSide> onCastleChunkDestroyed;  // the side of the projectile
    static inline Event<PlayingSide, float> onBottomPartHit;  // whose castle, and the damage's factor
    static inline Event<> OnPanToPlayer;
    static inline Event<> OnLaserShootingStart, OnLaserShootingEnd;
    static inline Event<> OnDailyTimerReset;  // a new day has begun while the menu is open
    static inline Event<> TimeUntilNextDayUpdated, OnServerTimeServerResponse;
};
