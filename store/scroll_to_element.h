#pragma once
#include "core/mono_singleton.h"

// Opens the store where the missing currency is sold.
class ScrollToElement : public MonoSingleton<ScrollToElement> {
protected:
    void OnInitialized() override {}
};
