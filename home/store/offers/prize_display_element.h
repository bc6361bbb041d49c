#pragma once
#include "engine/object/component.h"
#include "home/store/iap/offer_greying.h"
#include "player/catalogue/unit_data.h"

class Label;
class MenuUnitItem;

// One thing among those that an offer brings: its picture, and how much of it. It loses its
// colours once the offer is owned.
class PrizeDisplayElement : public Component {
public:
    // Set by the scene; all of it may be absent.
    Ref<Label> amountText;
    std::vector<Ref<Tessaro::Icon>> imagesToTurnGray;
    std::vector<Ref<Tessaro::Background>> backgroundsToTurnGray;
    Ref<Tessaro::Background> patternToTurnGray;
    Ref<MenuUnitItem> menuUnitItem;
    Ref<UnitData> unitData;  // the unit that stands here, where it is always the same

    void Init(bool isPurchased);
    void ShowAmount(const std::string& amount);
    // The answer gives the colours back. Only a unit's plate stays grey: units are bought once and for all.
    Undo TurnToGrayscale();
};
