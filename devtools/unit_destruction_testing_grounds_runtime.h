#pragma once

// The grounds on which developers let units shoot without end: nobody loses there.
struct UnitDestructionTestingGroundsRuntime {
    static inline bool IsActive = false;
};
