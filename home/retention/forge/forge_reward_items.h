#pragma once
#include "engine/ui/canvas_group.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "home/retention/forge/forge_rewards.h"

class SimpleMenuUtilityItem;
class UiParticles;

// What a level of the forge gives: an amount of a currency, or chests.
class BaseForgeRewardItem : public Component {
public:
    // Set by the scene; lockedGO may be absent.
    Ref<SceneObject> collectedGO, lockedGO;
    Ref<SceneObject> currencyRewardGO, chestRewardGO;
    Ref<ImageView> currencyRewardImage, chestRewardImage;
    Ref<Label> currencyRewardField, chestRewardField;

    virtual void SetData(bool isPassReward, int forgeLevel, bool collected, bool isCurrencyReward);
    void SetReward(bool isPassReward, int forgeLevel, bool isCurrencyReward);
};

// What the forge pass adds to it, and whether it can still be had.
class ForgePassRewardItem : public BaseForgeRewardItem {
public:
    Ref<SceneObject> unclaimableBg, bgGlow;  // set by the scene

    void SetData(bool isPassReward, int forgeLevel, bool collected, bool isCurrencyReward) override;
};

// A helper or a wheel that a level unlocks.
class UnlockForgeRewardItem : public Component {
public:
    // Set by the scene.
    Ref<SimpleMenuUtilityItem> helperItem, wheel;
    Ref<SceneObject> collectedGO;
    Ref<UiParticles> sparklePI;

    void SetData(int level, ForgeRewardType forgeRewardType, bool collected);
};

// A reward as a mere picture, with a tick once it was collected.
class ForgeRewardItem : public Component {
public:
    // Set by the scene.
    Ref<ImageView> picture;
    Ref<SceneObject> collectedGO;

    void SetSprite(std::shared_ptr<const Sprite> sprite) { picture->SetSprite(std::move(sprite)); }
    void ToggleCollected(bool isCollected) { collectedGO->SetActive(isCollected); }
    // It keeps its place while it can't be seen.
    void ToggleShown(bool isShown) { Get<CanvasGroup>()->opacity = isShown ? 1 : 0; }
};

// One line of what the bank holds.
class ForgePassRewardUIItem : public Component {
public:
    // Set by the scene.
    std::shared_ptr<const Sprite> coinsSprite, woodSprite, gemsSprite, cardsSprite;
    Ref<ImageView> rewardImage;
    Ref<Label> rewardAmountField;

    ForgeRewardType cachedRewardType = ForgeRewardType::None;

    void SetData(ForgeRewardType rewardType, int amount);
    bool CompareRewardType(ForgeRewardType type) const { return type == cachedRewardType; }
};
