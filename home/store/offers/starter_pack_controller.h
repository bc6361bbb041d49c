#pragma once
#include <functional>
#include <memory>

#include "engine/object/component.h"
#include "home/store/offers/starter_pack_config.h"

class PopUp;

// The starter pack: bought once, and handed out over three days. The first part comes at once; on
// each later day on which the player comes back one more may be taken, whenever they like.
class StarterPackController : public Component {
public:
    static constexpr const char* ProductId = "ravelok.first";

    static inline Ref<StarterPackController> Instance;

    // Set by the scene.
    Ref<PopUp> popUp;
    std::shared_ptr<const StarterPackConfig> config;

    bool ProductHasPurchased() const { return isPurchased; }
    const std::vector<StarterPackRewardStatus>& RewardStatusList() const { return days; }
    bool AllClaimed() const;
    // The pack is there for this player: not everybody gets to see it.
    bool Active() const { return isActive; }
    // There is something to buy or to take in it.
    bool IsOffered() const;
    // To buy, or to take since the player has looked into it.
    bool HasUnseenNews() const { return HasNews() && !isSeen; }
    void MarkAsSeen() { SetSeen(true); }

    // Also where the menu no longer offers it: nothing else brings its unit, whose page leads here.
    void OpenStarterPack();
    // Once since the game was started it comes up by itself. True when it does now.
    bool CheckShowPopup();
    // The callback comes only after a successful purchase.
    void PurchasePack(std::function<void()> callback);
    // Currencies fly from the day's card, or out of the window.
    void ClaimReward(int day, Ref<SceneObject> card = nullptr);
    // It was paid for in an earlier run, which ended too soon.
    void Restore();
    const StarterPackRewardSO* GetRewardSO(int day) const;  // none without rewards

    void OnWoken() override;

private:
    // To buy, or to take right now.
    bool HasNews() const;
    void BeginDay();
    void UnlockNextDay();
    void SetSeen(bool isNowSeen);
    void OnPaid();
    void Grant(const StarterPackRewardData& reward, const Ref<SceneObject>& from);
    void ClaimCard(const StarterPackRewardData& reward);
    void SaveDays() const;
    StarterPackRewardStatus* StatusOf(int day);

    bool isPurchased = false, isActive = false, isSeen = false;
    std::vector<StarterPackRewardStatus> days;
};
