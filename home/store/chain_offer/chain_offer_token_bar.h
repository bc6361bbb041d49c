#pragma once
#include <compare>

#include "home/store/chain_offer/chain_offer_displays.h"

enum class SoundType;

// The bar that the tokens of an event fill. They fly to it from the step that gave them; the bar
// counts them, one milestone after the other, and hands over what each milestone brings. It
// shows what has arrived so far, which may be less than the player owns.
class ChainOfferTokenBar : public Component {
public:
    float progressAnimationDuration = 0.5f;  // of one count
    int progressCounterMaxSteps = 50;
    float progressRewardGrantDelay = 0.35f, progressRewardBounceScale = 1.15f, progressRewardBounceDuration = 0.25f;
    float eventTokenParticleDuration = 0.5f;  // in which all tokens set off
    int maxVisibleEventTokenParticles = 75;

    // From here on the bar counts there, beginning with what the player has.
    void Use(Ref<ChainOffer::ChainOfferBannerDisplay> banner);
    // Sparks around what the next milestone brings.
    void PointOutReward() const;
    // Goes after the controller's values and pays the milestones that wait.
    void UpdateProgressBar();
    // The tokens of a step are the player's already, but wait for their flight.
    void WaitForFlight() { isWaitingForFlight = true; }
    void PlayEventTokenParticles(Vec3 startPosition, int tokenAmount);
    // Without one after all.
    void StopWaiting();
    float GetEventTokenTotalSequenceSeconds() const;

    bool IsBusy() const { return routine.IsRunning(); }
    bool IsGranting() const { return IsBusy() && isGranting; }
    // The window closes. What wasn't paid yet waits for the next time.
    void Stop() { routine.Stop(); }

private:
    struct Progress {
        int tier = 0, tokens = 0;
        auto operator<=>(const Progress&) const = default;
    };

    static Progress Target();
    int Required() const;
    void ApplyProgressState();
    Routine CatchUp();
    Routine CountTo(int tokens);
    Routine PayMilestone(SoundType sound);
    void PlayProgressRewardBounce() const;
    void PlayFillSound();

    Ref<ChainOffer::ChainOfferBannerDisplay> display;
    Progress shown;
    bool isWaitingForFlight = false, isGranting = false;
    double landing = 0;  // of the first tokens, in real time
    double lastProgressFillSfxTime = 0;
    RoutineHandle routine;
};
