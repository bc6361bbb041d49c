#pragma once
#include "core/global_events.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "engine/object/event.h"

// How the castles come to their battle: each is set on its place, and when both are there, they roll towards each
// other.
class CastleEntrance : public Component {
public:
    Event<> onOver;

    static void PlaceCastle(PlayingSide side);
    void Begin();

private:
    static void MoveHolder(PlayingSide side, int levelsUp, Vec2 by);
    static bool HasRolledIn(PlayingSide side, float gap);
    Routine PassEnoughTime();
    Routine InitMovers();
    static Routine LeaveSlopes();
    Routine TellEnd();

    bool enoughTimePassed = false, reachedStartingPoint = false;
};
