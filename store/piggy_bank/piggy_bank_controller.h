#pragma once
#include "core/mono_singleton.h"

// The piggy bank, which won battles fill with gems. It opens its door in a later arena.
class PiggyBankController : public MonoSingleton<PiggyBankController> {
public:
    int LastWinGemsAdded() const { return 0; }
    void AddGemsForWin() {}
    void ClearLastWinGems() {}

protected:
    void OnInitialized() override {}
};
