#pragma once
#include <string>

#include "engine/object/component.h"

class Animator;
class CanvasGroup;
class Label;
class UiParticles;

// The banner before a battle: who meets whom, and whether it will be a special one.
class PvpShowcaseHandler : public Component {
public:
    // Set by the scene; each may be absent.
    Ref<Animator> animator;  // answers to the triggers below
    Ref<Label> gameModeField;
    Ref<CanvasGroup> group;
    Ref<UiParticles> electricityParticleImage;

    static constexpr const char *SPECIAL_MODE_TRIGGER = "ShowSpecialMode", *NORMAL_MODE_TRIGGER = "ShowNormalMode";

    void SetGameModeType(bool isSpecial, const std::string& gameModeName);
    bool IsSpecialMode() const { return isSpecialMode; }
    void FadeAway();
    // Called by marks of the animation.
    void PlaySoundEffect(int index);
    void PlayParticles();

    void OnEnabled() override { PlayAnimation(); }

private:
    void PlayAnimation();

    bool isSpecialMode = false;
};
