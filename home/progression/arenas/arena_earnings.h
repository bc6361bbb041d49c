#pragma once

// What a battle has earned on the way through the arenas: the rewards of the tracks that its
// trophies have passed, and what a new arena brings.
namespace ArenaEarnings {

// Pays and marks them. The menu shows them afterwards, from what it remembers of the battle.
void PayLastBattle();

}  // namespace ArenaEarnings
