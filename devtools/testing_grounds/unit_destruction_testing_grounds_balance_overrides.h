#pragma once
#include <map>
#include <string>

#include "devtools/testing_grounds/unit_balance_override.h"
#include "engine/base/class_state.h"

// The numbers that are being tried, by the card's id. They last until the game is closed; whoever likes them writes
// them into content/config.
class UnitDestructionTestingGroundsBalanceOverrides {
public:
    using Overrides = std::map<std::string, UnitBalanceOverride>;

    static bool HasOverride(const std::string& cardID) { return overrides->contains(cardID); }
    static const UnitBalanceOverride* GetOverride(const std::string& cardID) {
        const auto found = overrides->find(cardID);
        return found == overrides->end() ? nullptr : &found->second;
    }
    static void SetOverride(const std::string& cardID, const UnitBalanceOverride& data) {
        if (!cardID.empty()) (*overrides)[cardID] = data;
    }
    static void RemoveOverride(const std::string& cardID) { overrides->erase(cardID); }
    static void ClearAll() { overrides->clear(); }
    static const Overrides& All() { return *overrides; }

private:
    static inline ClassState<Overrides> overrides;
};
