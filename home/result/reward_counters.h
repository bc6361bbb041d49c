#pragma once
#include <memory>
#include <string>

#include "engine/ui/canvas_group.h"
#include "home/progression/cards/menu_unit_item.h"
#include "home/store/iap/offer_greying.h"

// A number of won pieces that counts up, as "+12".
class RewardCounter : public Component {
public:
    Ref<Label> countField;  // set by the scene
    int cachedTotalPieces = 0;

    void ResetCount();
    void AddPieces(int pieces);

protected:
    virtual Routine Count(int target);
    Routine CountTo(int target);

private:
    void Show(int count);

    int shown = 0;
    RoutineHandle countCoroutine;
};

// Coins. They fly off once they are counted.
class RewardMoneyItem : public RewardCounter {
public:
    Ref<UiRect> coinIconRect;

protected:
    Routine Count(int target) override;
};

// Wild cards. Without any, there is nothing to see.
class RewardWildCardsItem : public RewardCounter {
public:
    // Set by the scene.
    Ref<UiRect> iconRect;
    std::vector<Ref<Tessaro::Icon>> imagesToTurnGray;
    std::vector<Ref<Tessaro::Background>> backgroundsToTurnGray;

    void TurnToGray() const { OfferGreying::TurnGrey(imagesToTurnGray, backgroundsToTurnGray); }

protected:
    Routine Count(int target) override;
};

// One unit's card with the pieces that it gets.
class RewardUnitItem : public RewardCounter {
public:
    // Set by the scene.
    Ref<Label> nameField;
    Ref<Tessaro::Background> unitBackground, rarityBg;
    Ref<ImageView> unitImage;
    Ref<Label> unitLevelField;
    Ref<MenuUnitItemSlider> piecesSlider;
    Ref<SceneObject> upgradeArrow;
    Ref<CanvasGroup> group;

    // After a delay in seconds.
    void SetData(const std::string& id, int previousUnused, float delay);
    void AddPieces(int pieces, float delay) {
        delayOfCount = delay;
        RewardCounter::AddPieces(pieces);
    }
    bool CompareUnitId(const std::string& id) const { return cachedData && cachedData->cardID == id; }
    void SetCardData(std::shared_ptr<CardData> card) { cachedData = std::move(card); }
    const std::shared_ptr<CardData>& GetCachedData() const { return cachedData; }

protected:
    Routine Count(int target) override;

private:
    void ShowBar(int pieces, bool animated);
    Routine Land(float delay);

    std::shared_ptr<CardData> cachedData;  // none while the item is free
    int previousUnusedPieces = 0;
    float delayOfCount = 0;
};
