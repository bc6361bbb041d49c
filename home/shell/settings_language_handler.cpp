#include "home/shell/settings_language_handler.h"

#include "core/localization/localization.h"
#include "engine/data/preferences.h"

using Quillon::Distribution::Localization;

void SettingsLanguageHandler::Init() {
    if (!initialized) {
        initialized = true;
        switchButton->onClickNow.Add(this, &SettingsLanguageHandler::OnSwitchButtonClicked);
        closeButton->onClickNow.Add(this, &SettingsLanguageHandler::CloseWindow);
        switchingLanguageOverlay->SetActive(false);
        CollectButtons();
    }
    Refresh();
}

void SettingsLanguageHandler::Refresh() {
    currentLanguage = selectedLanguage = Localization::LanguageCode();
    UpdateButtonStates();
    UpdateSwitchButton();
}

void SettingsLanguageHandler::CollectButtons() {
    languageButtons = languageButtonParent->GetAllInChildren<LanguageButton>(SceneObject::Inactive::Included);
    for (const auto& language : languageButtons) {
        if (!language->button) language->button = language->Get<Button>();
        if (language->button)
            language->button->onClickNow.Add(this,
                                             [this, code = language->languageCode] { OnLanguageButtonClicked(code); });
    }
}

void SettingsLanguageHandler::UpdateButtonStates() {
    using State = LanguageButton::State;
    for (const auto& language : languageButtons) {
        bool isCurrent = language->languageCode == currentLanguage,
             isSelected = language->languageCode == selectedLanguage;
        language->SetButtonState(isCurrent ? State::Active : isSelected ? State::Selected : State::NotSelected);
        if (language->button) language->button->isInteractable = !isCurrent;
    }
}

void SettingsLanguageHandler::UpdateSwitchButton() {
    switchButton->isInteractable = !selectedLanguage.empty() && selectedLanguage != currentLanguage;
}

void SettingsLanguageHandler::OnLanguageButtonClicked(const std::string& code) {
    if (code.empty()) return;
    selectedLanguage = code;
    UpdateButtonStates();
    UpdateSwitchButton();
}

void SettingsLanguageHandler::OnSwitchButtonClicked() {
    if (!selectedLanguage.empty() && selectedLanguage != currentLanguage) Start(SwitchRoutine(selectedLanguage));
}

Routine SettingsLanguageHandler::SwitchRoutine(std::string languageCode) {
    switchingLanguageOverlay->SetActive(true);
    co_await NextFrame();
    Preferences::Device().SetString("AppLanguage", languageCode);
    Localization::ForceLanguage(languageCode);
    Refresh();
    co_await RealSeconds(0.2);
    switchingLanguageOverlay->SetActive(false);
}

std::shared_ptr<const Sprite> SettingsLanguageHandler::GetSelectedLanguageSprite() const {
    for (const auto& language : languageButtons)
        if (language->languageCode == currentLanguage) return language->GetLanguageSprite();
    return languageButtons.empty() ? nullptr : languageButtons.front()->GetLanguageSprite();
}
