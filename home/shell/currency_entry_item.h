#pragma once
#include "engine/object/component.h"

// The plus beside a currency: opens the shop where it is sold. New players don't see it yet.
class CurrencyEntryItem : public Component {
public:
    Ref<SceneObject> plusButton;

    void ScrollToCoins();
    void ScrollToWood();
    void ScrollToGems();
    void ScrollToWildCards();

    void OnWoken() override;
};
