#pragma once
#include <memory>

#include "engine/ui/controls.h"
#include "player/cards/card_data.h"
#include "player/catalogue/unit_data.h"
#include "ui/kit/background.h"

class Label;
class UiParticles;

struct ColorPair {
    Color bgColor, patternColor;
};

// The bar that tells how many of the pieces for the next level are there.
class MenuUnitItemSlider : public Component {
public:
    // Set by the scene.
    Ref<Slider> slider;
    Ref<SceneObject> enough, notEnough;  // the two colours of the bar
    Ref<SceneObject> wildCards;          // wild cards will complete the pieces

    void SetData(float fill);
    void AnimateTo(float fill);
    void ToggleWildCards(bool toggle) {
        if (wildCards) wildCards->SetActive(toggle);
    }

private:
    void ShowLook(bool isEnough);
};

// The card of a unit as the menus show it: a portrait in the colours of its rarity, the level, the
// pieces for the next one, and what can be done with it.
class MenuUnitItem : public Component {
public:
    using Card = std::shared_ptr<CardData>;
    static constexpr int PlainLock = -1, PremiumLock = -2;

    Card cachedData;
    Ref<UnitData> unitData;  // a fixed prize

    // Set by the scene; all but the picture may be absent.
    Ref<ImageView> unitImage;
    Ref<Tessaro::Background> unitBackground, rarityBg;
    Ref<Label> unitLevelField, piecesAmount, piecesAmountText;
    Ref<MenuUnitItemSlider> piecesSlider;
    Ref<SceneObject> upgradeArrow, trainingTimer, maxLevelLabel, selected;
    Ref<UiParticles> upgradedPI;
    ColorPair unlockedColorPair, lockedColorPair{Color::Hex(0x5B6484), Color::Hex(0x7C86A8)};

    // A locked card tells the arena that brings it, counted from 1, or one of the two locks.
    void SetData(const Card& cardData, bool isUnlocked, int unlockedAtArena);
    const Card& GetCachedData() const { return cachedData; }
    void SetBackgroundAndGlow(const RarityDesign& rarityDesign, bool isUnlocked);
    void ToggleUnlockedFields(bool isUnlocked);

    // With all the pieces that wild cards will bring.
    void SetDataAsFuture(const Card& cardData);

    // As a reward.
    void SetRewardPanelData(const Card& cardData, int numOfCards);
    void SetWildCards(int amount);
    void SetDataAsReward(const Card& cardData, int numberOfPieces);
    void SetPrizeDisplayData(Ref<UnitData> unit);
    void SetPrizeDisplayDataForShop(Ref<UnitData> unit, bool purchased);
    void OnEnablee() {
        if (unitData) SetPrizeDisplayData(unitData);
    }

    // What a tap does.
    void ListenForShowCardInfo();
    void ListenForReplacement();
    void ShowCardInfo();
    void Replace();

    void PlayUnitUpgradedEffect();
    void SetCardSelected(bool on) {
        if (selected) selected->SetActive(on);
    }

private:
    void ShowPieces(bool isTraining);
    void GoOnWithLesson() const;
};
