#pragma once
#include <string>

#include "engine/object/component.h"

class Button;
class Label;

// Ways to a unit that the player doesn't own yet, as its page offers them.

// A unit that no arena brings: it is sold in the shop, waits at the end of the login calendar, or
// comes with the starter pack.
class SpecialUnitsUnlockHandler : public Component {
public:
    // Set by the scene.
    Ref<Button> buyInStoreButton;
    Ref<Label> buttonText;
    std::string usualText;  // key of the translation

    void SetData(bool toggle, const std::string& unitId, bool isLastItemInLoginStreak = true,
                 bool isUnlockInStarterPack = false);
    void OnPreviewClicked();
    void ShowUnitInStore();
    void ShowDailyLoginPopup();
    void ShowStaterPackPopup();

private:
    std::string cachedUnitId;
};

// A unit that a later arena brings, bought earlier with gems.
class UnitGemUnlockHandler : public Component {
public:
    // Set by the scene.
    Ref<Button> unlockWithGemsButton;
    Ref<Label> gemsPriceText;

    void SetData(bool toggle, int unlockedAtArenaIndex, const std::string& unitId);
    void SetPrice();
    void OnPreviewClicked();
    void UnlockWithGems();
    int Price() const { return cachedPrice; }

private:
    std::string cachedUnitId;
    int cachedUnlockedAtArenaIndex = -1, cachedPrice = 0;
};
