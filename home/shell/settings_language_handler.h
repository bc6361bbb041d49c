#pragma once
#include "home/shell/language_button.h"

// The window in which the player chooses a language. A choice counts once it is confirmed;
// then the game scene begins anew in that language.
class SettingsLanguageHandler : public Component {
public:
    Ref<SceneObject> languageButtonParent;
    Ref<Button> switchButton, closeButton;
    Ref<SceneObject> switchingLanguageOverlay, languageSelectionWindow;

    // Each time the window opens.
    void Init();
    void Refresh();
    std::shared_ptr<const Sprite> GetSelectedLanguageSprite() const;

private:
    void CollectButtons();
    void UpdateButtonStates();
    void UpdateSwitchButton();
    void OnLanguageButtonClicked(const std::string& code);
    void OnSwitchButtonClicked();
    void CloseWindow() { languageSelectionWindow->SetActive(false); }
    Routine SwitchRoutine(std::string languageCode);

    std::vector<Ref<LanguageButton>> languageButtons;
    std::string currentLanguage, selectedLanguage;
    bool initialized = false;
};
