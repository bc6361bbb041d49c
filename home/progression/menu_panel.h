#pragma once
#include "engine/motion/tween.h"
#include "ui/panel.h"

class Button;
class Label;
class MenuArenaProgressTracker;
class NotifyDotWithUpgradesHandler;
class ProfileIcon;
class UiParticles;

// The menu's first screen, which the player sees between battles: who they are, how far up they
// have got, and the way into the next battle.
class MenuPanel : public UIPanel::Panel {
public:
    static inline Ref<MenuPanel> Instance;  // once the menu stands

    // Set by the scene.
    Ref<Button> battleButton;
    // Ways to other screens. Each is shown as soon as the player can use it.
    Ref<SceneObject> castleButton, unitsButton, utilitiesButton, questsButton, streakButton, shopButton;
    Ref<SceneObject> utilitiesLock;  // until the forge has brought the first of them
    Ref<SceneObject> starterPackButton;
    Ref<SceneObject> starterPackTip;  // a bubble at that button, for whoever hasn't looked
    Ref<NotifyDotWithUpgradesHandler> unitsDot, utilitiesDot, questsDot, profileDot, shopDot;
    Ref<ProfileIcon> profileIcon;
    Ref<Label> nameField;
    Ref<MenuArenaProgressTracker> menuArenaProgressTracker;
    Ref<UiParticles> confettiParticle;

    void Init() override;
    void Open(float animTime = FadeSeconds, bool animateFade = true) override;
    void Close(float animTime = FadeSeconds, bool animateFade = true) override;

    void OnSettingsButtonClicked();
    void OnCastleButtonClicked();
    void OnUnitsButtonClicked();
    void OnUtilitiesButtonClicked();
    void OnQuestsButtonClicked();
    void OnStreakButtonClicked();
    void OnShopButtonClicked();
    void OnStarterPackClick();
    void OpenProfileInfo();
    void OpenGlobalLeaderboard();

    void UpdateNotifyingDots();
    void UpdateUnitButtonNotify();
    void UpdateUtilitiesButton();
    void UpdateQuestsButtonNotify();
    void UpdateShopButtonNotify();
    void UpdateDailyDots();
    void UpdateProfileInfoNewUnlocksNotify();
    // The starter pack hangs there as long as there is something to buy or to take in it.
    void InitStarterPackButton();
    void ToggleBattleButtonInteractable(bool toggle);
    void PlayConfetti();
    // Shows where the player stood before the last battle.
    void HandleArenaProgressionSetup();
    // Counts on to where the player stands now.
    void HandleArenaProgression();
    bool IsCountingTrophies() const;
    // Points out where to go on.
    void PunchScaleBattleButton();

private:
    void ShowPlayer();
    void ShowWays();
    void Listen();
    void StopListening();

    Tween battleButtonPunch;
    bool isListening = false;
};
