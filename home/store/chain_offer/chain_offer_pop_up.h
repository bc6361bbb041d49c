#pragma once
#include "engine/ui/canvas_group.h"
#include "engine/ui/ui_particles.h"
#include "home/store/chain_offer/chain_offer_displays.h"
#include "home/store/chain_offer/chain_offer_step_item.h"

class ChainOfferAnimator;
class ChainOfferClaims;
class ChainOfferTokenBar;
class MainMenuWildCardHider;
class PopUp;
class TapBeside;

// The window of the chain offer that runs: six steps of the chain on a winding way, between a
// banner and a background that every event has of its own. Beside it on the same object stand
// those who take steps (ChainOfferClaims), move them (ChainOfferAnimator) and fill the bar of
// tokens (ChainOfferTokenBar).
class ChainOfferPopUp : public Component {
public:
    static constexpr int VisibleStepSlots = 6;

    // Set by the scene.
    Ref<PopUp> popUp;
    Ref<CanvasGroup> canvasGroup;  // all that is hidden while a chest is opened
    Ref<UiRect> bannerParent, backgroundParent, stepsContainer;
    Ref<UiParticles> completionParticles;
    Ref<MainMenuWildCardHider> mainMenuWildCardHider;
    Ref<SceneObject> restoreButton;  // only for steps that can be paid
    Ref<TapBeside> beside;
    Vec2 cellSize{150, 200}, spacing{10, 10};

    // Shown locked until a chest that was won on the way has been opened; -1 is none.
    int deferredUnlockStepIndex = -1;

    static Ref<ChainOfferPopUp> Instance();

    void Open();
    void Close();
    bool IsOpen() const;
    // Shows what the controller knows.
    void RefreshUI();
    void DebugForceRefresh();  // builds everything anew
    bool TakesTaps() const;

    ChainOfferStepState GetStepStateForIndex(int stepIndex, int currentStepIndex) const;
    // The place of a step from the upper left corner: down, across, up, across, and down again.
    Vec2 GetSnakePosition(int index) const;
    // None when this step isn't in view.
    Ref<ChainOfferStepItem> ItemOf(int stepIndex) const;

    // Makes room for the chests that are just being opened, and comes back after the last one.
    void HideForChestOpening();
    bool IsHiddenForChestOpening() const { return chestWait.IsRunning(); }
    void PlayCompletionParticles();

    void OnWoken() override;
    void OnStarted() override;
    void OnFrame() override;

private:
    void InitializeUI();
    void AddDisplays(const ChainOffer::ChainOfferConfigSO& config);
    void AddSteps(const Ref<SceneObject>& itemPrefab);
    void ShowTitle(const ChainOffer::ChainOfferConfigSO& config);
    void UpdateTimer();
    void ForgetConfig() { initializedConfigId.clear(); }
    void OnClosed();
    void ComeToRest();
    void FadeTo(float opacity);
    Routine WaitForChests();
    void ShowAfterChestOpening();

    Ref<ChainOfferClaims> claims;
    Ref<ChainOfferAnimator> stepAnimator;
    Ref<ChainOfferTokenBar> tokenBar;
    Ref<ChainOffer::ChainOfferBannerDisplay> activeBanner;
    Ref<ChainOffer::ChainOfferBackgroundDisplay> activeBackground;
    std::vector<Ref<ChainOfferStepItem>> stepItems;
    std::string initializedConfigId;  // the event that it is dressed for
    RoutineHandle chestWait;
};
