#pragma once
#include "engine/motion/ease.h"
#include "engine/ui/controls.h"
#include "engine/ui/label.h"
#include "ui/panel.h"

// Sounds, music, vibration, notifications and performance, the player's victories and
// defeats, and the way to the languages. It unrolls when it opens.
class SettingsPanel : public UIPanel::Panel {
public:
    // What shows whether a setting is on: one of the two.
    struct Switch {
        Ref<SceneObject> on, off;
        bool isOn = true;
        void Show(bool toggle);
    };
    Switch sfx, music, vibration, notifications, performance;

    Ref<SceneObject> profileButtonGO, languageButtonGO;  // lead out of a battle, which would be lost
    Ref<SceneObject> leaderboardButtonGO;
    Ref<UiRect> windowRect;
    Ref<Button> backButton;
    Ref<Slider> winsSlider, lossesSlider;
    Ref<Label> winsAmountText, lossesAmountText;

    void Init() override;
    void Open(float animTime = FadeSeconds, bool animateFade = true) override;
    void Close(float animTime = FadeSeconds, bool animateFade = true) override;

    void ToggleSFX();
    void ToggleMusic();
    void ToggleVibration();
    void ToggleNotifications();
    void TogglePerformance();

    void ForceClose();
    void OpenProfileInfoPanel();
    void OpenGlobalLeaderboard();
    void OpenCustomServer();  // helps with whatever has gone wrong

    static std::string GetActiveLanguage();

private:
    // New texts need new panels.
    void LanguageChanged();
    void ShowBattles();
    void Unroll(float width, Ease ease);
    void ToggleBackButton(bool toggle);
    static void HoldTurn(bool isHeld);
};
