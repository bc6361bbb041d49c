#pragma once

// Whether the testing grounds are in use. Then no shot ends a turn, none is lost beyond the castles, and no castle
// falls.
struct UnitDestructionTestingGroundsRuntime {
    static inline bool IsActive = false;
};
