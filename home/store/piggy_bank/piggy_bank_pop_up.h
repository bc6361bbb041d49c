#pragma once
#include <memory>
#include <string>

#include "engine/motion/sequence.h"
#include "engine/object/component.h"

class ImageView;
class Label;
class PiggyPicture;
class PopUp;
class Slider;
class UiParticles;
struct Sprite;
namespace PiggyBank {
struct PiggyBankTierData;
}
namespace Tessaro::Internal::IAP {
class IAPUIItem;
}

// Shows the piggy bank and sells it. The gems count on from where the player left them; a full
// bank takes the lock off its price. Who buys it sees it burst, and finds the next one there.
class PiggyBankPopUp : public Component {
public:
    static inline Ref<PiggyBankPopUp> Instance;  // once the menu stands

    // How a picture gives way to the next: it is squashed, flashes, and springs back as another.
    struct SpriteTransitionSettings {
        float squashScale = 1.12f, squashTime = 0.06f;
        float flashTime = 0.05f, flashAlpha = 0.8f;
        float settleTime = 0.15f, settleOvershoot = 1.5f;
        int flashCount = 1;
    };

    // Set by the scene.
    Ref<PopUp> popUp;
    Ref<PiggyPicture> picture;
    Ref<ImageView> spriteFlashOverlay;
    Ref<Label> titleText, descriptionText, storedGemsText;
    Ref<Slider> fillSlider;
    Ref<SceneObject> progressFillIcon;
    Ref<Tessaro::Internal::IAP::IAPUIItem> iapUIItem;
    Ref<ImageView> lockIcon;  // trembles in the middle of its place
    std::shared_ptr<const Sprite> lockedSprite, unlockedSprite;
    Ref<SceneObject> claimedCheckmark;
    Ref<SceneObject> limitedOfferObject;  // says that now is the time to buy
    Ref<UiParticles> claimGemsPI, celebrationParticles;

    float progressAnimationDuration = 0.6f;
    int progressCounterMaxSteps = 40;
    SpriteTransitionSettings basicTransition;
    SpriteTransitionSettings newTierTransition{1.2f, 0.1f, 0.08f, 0.9f, 0.25f, 2, 3};

    void Open();
    void Close();
    bool IsOpen() const { return isOpen; }
    int DisplayedGems() const { return displayedGems; }
    // Gems fly from there into the purse.
    static void PlayGemDepositParticles(Vec3 start);

    void OnWoken() override;
    void OnStarted() override;

private:
    using Tier = PiggyBank::PiggyBankTierData;

    const Tier& CurrentTier() const;
    bool IsShownFull() const;
    Ref<SceneObject> PriceButton() const;
    void ShowTier(const Tier& tier);
    void Refresh();
    void ShowGems();
    void Describe();
    void SetLocked(bool isLocked);
    void OnDataChanged();

    Routine CountTo(int target);
    void PlayTick();
    void CelebrateFull();
    Routine OpenLock();
    void SwapSprite(const std::string& next, const SpriteTransitionSettings& how);

    void OnPurchaseComplete(bool success);
    void PayOut(const Tier& tier);
    void OnClosed();

    bool isOpen = false;
    bool hasClaimed = false;  // the bank was bought since it was opened
    int displayedGems = 0;
    double lastTick = 0;
    std::string sprite;  // what the picture shows, or is about to show
    RoutineHandle count;
    Tween spriteChange, descriptionChange, badgePop, lockChange, priceShrink;
};
