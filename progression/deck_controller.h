#pragma once
#include "core/mono_singleton.h"

// Which slots of the deck are open.
class DeckController : public MonoSingleton<DeckController> {
protected:
    void OnInitialized() override {}
};
