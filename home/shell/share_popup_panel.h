#pragma once
#include "ui/on_demand_pop_up.h"

class Button;
class Label;

// A present for telling friends about the game, once a day: the player shares it, then claims
// wild cards.
class SharePopupPanel : public OnDemandPopUp {
public:
    // Saves know the numbers.
    enum class ShareState { NotShared, SharedNotClaimed, Claimed };
    friend constexpr ShareState LastNamed(ShareState) { return ShareState::Claimed; }
    static constexpr int Reward = 10;  // wild cards

    // Set by the scene.
    Ref<Button> GoButton;
    Ref<Label> GoText;

    void OnEnabled() override;
    void Go();

    ShareState State() const { return currentState; }

private:
    void LoadState();
    void SetState(ShareState state);
    void ShowState();
    void Share();
    void Claim();

    ShareState currentState = ShareState::NotShared;
};
