#pragma once
#include "ui/panel.h"

class Button;
class Label;
class ProfileIcon;
class Slider;

// The menu's first screen, which the player sees between battles: who they are, how far up they
// have got, and the way into the next battle.
class MenuPanel : public UIPanel::Panel {
public:
    // Set by the scene.
    Ref<Button> battleButton;
    Ref<ProfileIcon> profileIcon;
    Ref<Label> nameField, trophiesField, arenaField;
    Ref<Slider> arenaBar;  // from the arena's first trophy to its last

    void Init() override;
    void Open(float animTime = FadeSeconds, bool animateFade = true) override;
    void Close(float animTime = FadeSeconds, bool animateFade = true) override;

    void OnSettingsButtonClicked();
    void ToggleBattleButtonInteractable(bool toggle);
    // Points out where to go on.
    void PunchScaleBattleButton();

private:
    void ShowPlayer();
    void ShowArena();
};
