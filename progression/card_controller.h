#pragma once
#include "core/mono_singleton.h"

// The player's unit cards: owned, equipped, levelled.
class CardController : public MonoSingleton<CardController> {
protected:
    void OnInitialized() override {}
};
