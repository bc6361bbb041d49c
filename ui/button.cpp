#include "ui/button.h"

#include <utility>

#include "core/sound_players/sound_controller.h"
#include "engine/motion/sequence.h"
#include "engine/motion/transform_tweens.h"
#include "ui/vibrations_controller.h"

namespace Tessaro {

std::shared_ptr<const ButtonFeedback> ButtonFeedback::Usual() {
    static auto usual = std::make_shared<const ButtonFeedback>();
    return usual;
}

void Button::OnClicked(const PointerTouch& touch) {
    PlayFeedbackAnimation(IsInteractable());
    if (auto sounds = SoundController::Instance()) sounds->PlaySoundEffect(SoundType::Click);
    ::Button::OnClicked(touch);
}

void Button::PlayFeedbackAnimation(bool interactable) {
    if (!buttonFeedback) return;
    if (interactable)
        VibrationsController::VibrateTiny();
    else
        VibrationsController::VibrateDefeat();

    // Always from rest: quick clicks must not add up.
    animationTween.Kill();
    Place().SetLocalScale({1, 1, 1});
    Place().SetLocalAngle(0);

    const auto& data = interactable ? buttonFeedback->interactableAnimation : buttonFeedback->nonInteractableAnimation;
    Ref<SceneObject> self = Object();
    switch (data.type) {
        case ButtonFeedback::AnimationType::None:
            return;
        case ButtonFeedback::AnimationType::Squeeze:
            animationTween = Tweens::PunchScale(self, {data.force * data.squeeze.x, data.force * data.squeeze.y, 0},
                                                data.duration, data.vibrato, data.elasticity);
            break;
        case ButtonFeedback::AnimationType::Shake:
            animationTween =
                Tweens::PunchRotation(self, {0, 0, data.force}, data.duration, data.vibrato, data.elasticity);
            break;
        case ButtonFeedback::AnimationType::Pop:
            animationTween = Sequence(self)
                                 .Append(Tweens::Scale(self, 1 - data.force, data.duration).Eased(Ease::OutQuad))
                                 .Append(Tweens::Scale(self, 1, data.duration / 2).Eased(Ease::OutBack));
            break;
    }
    animationTween.InRealTime();
}

void Button::ShowState(State state, bool instantly) {
    if (!buttonTransition) return ::Button::ShowState(state, instantly);
    const ButtonTransition& look = *buttonTransition;
    bool isDisabled = state == State::Disabled;
    auto Tint = [&](const std::vector<Ref<Graphic>>& graphics, Color disabled) {
        for (const auto& graphic : graphics)
            if (graphic)
                graphic->FadeTint(isDisabled ? disabled : look.defaultColor, instantly ? 0 : tints.fadeSeconds);
    };
    switch (look.transition) {
        case ButtonTransition::Transition::SpriteSwap:
            SwapSprite(isDisabled);
            Tint(targetTexts, look.disabledColorText);
            break;
        case ButtonTransition::Transition::ColorTintOnly:
            Tint(targetImages, look.disabledColor);
            Tint(targetTexts, look.disabledColorText);
            break;
        case ButtonTransition::Transition::MaterialSwap:
            for (const auto& image : targetImages)
                if (image) image->material = isDisabled ? look.grayscaleMaterial : nullptr;
            if (look.colorTintText) Tint(targetTexts, look.disabledColorText);
            break;
    }
}

void Button::SwapSprite(bool isDisabled) {
    auto image = dynamic_cast<ImageView*>(picture.Get());
    if (!image || isDisabled == bool(ownSprite)) return;
    auto next = isDisabled ? buttonTransition->disabledSprite : ownSprite;
    ownSprite = isDisabled ? image->GetSprite() : nullptr;
    image->SetSprite(next);
}

}  // namespace Tessaro
