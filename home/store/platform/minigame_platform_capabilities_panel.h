#pragma once
#include "player/purse/reward.h"
#include "sdk/abstract_implementation.h"
#include "ui/on_demand_pop_up.h"

class Button;

// A present for who comes to the game by one of the host's own ways. Some bring one every day, the others one in a
// life.
class MinigamePlatformCapabilitiesPanel : public OnDemandPopUp {
public:
    using Platform = Mistvale::Impl::AbstractImplementation;
    struct Capability {
        AsyncUIType panel;
        const char *saveKey, *reportName;
        bool isDaily;
        Mistvale::Impl::Entrance Platform::*hasCome;  // by this way; none where nobody can say it
        void (Platform::*go)();                       // shows the way; none where only the host can
        std::vector<Reward> rewards;
    };
    static const std::vector<Capability> All;

    // Set by the scene.
    Ref<Button> rewardButton, goButton;  // claims it, or shows the way
    Ref<SceneObject> tomorrowButton;     // says that it was claimed

    void OnEnabled() override;
    bool CheckRewardClaimed() const;
    // For the buttons.
    void Go();
    void Claim();

private:
    const Capability& Kind() const;
    void GiveReward() const;
};
