#pragma once
#include <string>
#include <vector>

#include "engine/object/component.h"

class Label;
namespace Tessaro {
class Button;
}

// One day of the starter pack: what it brings, and the button that takes it once it is due.
class StarterPackRewardItem : public Component {
public:
    int day = 0;
    // Set by the scene.
    Ref<Tessaro::Button> claimButton;
    Ref<Label> buttonText;

    void RefreshUI();
    void ClaimReward();

private:
    std::string GetButtonText(bool isUnlocked, bool isClaimed) const;
};

// The starter pack with its days. It is bought here, and comes back here for what is still due.
class StarterPackPopup : public Component {
public:
    // Set by the scene.
    std::vector<Ref<StarterPackRewardItem>> rewardItems;
    Ref<Tessaro::Button> purchaseButton;
    Ref<Label> priceText;

    void RefreshUI();
    void Purchase();
    // The pack's unit at work.
    void ShowPreview();

    void OnStarted() override;
    void OnEnabled() override { RefreshUI(); }
};
