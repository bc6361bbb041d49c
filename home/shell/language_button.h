#pragma once
#include <string>

#include "engine/ui/controls.h"
#include "engine/ui/image_view.h"

// One language to choose, with its flag.
class LanguageButton : public Component {
public:
    enum class State { Selected, NotSelected, Active };

    Ref<Button> button;
    std::string languageCode;
    Ref<SceneObject> activeOverlay, selectedOverlay;
    Ref<ImageView> languageIcon;

    void SetButtonState(State state) {
        activeOverlay->SetActive(state == State::Active);
        selectedOverlay->SetActive(state == State::Selected);
    }
    std::shared_ptr<const Sprite> GetLanguageSprite() const {
        return languageIcon ? languageIcon->GetSprite() : nullptr;
    }

    void OnWoken() override {
        if (!button) button = Get<Button>();
        if (!languageIcon) languageIcon = GetInChildren<ImageView>();
    }
};
