#pragma once
#include "player/catalogue/unit_data.h"
#include "ui/kit/background.h"

class Label;
struct EngineerData;
struct TrainerData;

// Small pictures of rewards: a unit, a helper or wheel, a number of wild cards.

class SimpleMenuUnitItem : public Component {
public:
    // Set by the scene.
    Ref<ImageView> unitImage;
    Ref<Tessaro::Background> unitBackground, rarityBg;
    Ref<Label> unitNameField;  // where there is room for it
    Ref<UnitData> unitData;
    bool setDataOnEnable = false;

    void SetData(const std::string& cardId);
    void OnEnabled() override {
        if (setDataOnEnable && unitData) SetData(unitData->cardID);
    }
};

class SimpleMenuUtilityItem : public Component {
public:
    Ref<ImageView> utilityImage;
    Ref<SceneObject> newLabel;

    void SetData(std::shared_ptr<const Sprite> sprite) { utilityImage->SetSprite(std::move(sprite)); }
    void ToggleNewLabel(bool on) {
        if (newLabel) newLabel->SetActive(on);
    }
};

class SimpleWildCardRewardItem : public Component {
public:
    Ref<Label> amountField;

    void SetData(int amount);
};

// Somebody who joins the player: a builder or a trainer. The better they are, the finer is the frame.
class SimpleUIEngineerItem : public Component {
public:
    Ref<ImageView> icon;
    Ref<Tessaro::Background> frame;

    void SetData(const EngineerData& data);
};

class SimpleUITrainerItem : public Component {
public:
    Ref<ImageView> icon;
    Ref<Tessaro::Background> frame;

    void SetData(const TrainerData& data);
};
