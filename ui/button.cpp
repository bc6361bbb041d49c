#include "ui/button.h"

#include "core/sound_players/sound_controller.h"
#include "engine/motion/sequence.h"
#include "engine/ui/label.h"
#include "ui/vibrations_controller.h"

namespace {

// All words or pictures on it, but for those of buttons that lie on it, and for its plate, which has tints of its own.
template <class T>
std::vector<Ref<Graphic>> AllOn(const Selectable& button) {
    std::vector<Ref<Graphic>> graphics;
    for (const auto& graphic : button.Object()->GetAllInChildren<T>(SceneObject::Inactive::Included))
        if (graphic->template GetInParents<Selectable>().Get() == &button && button.picture.Get() != graphic.Get())
            graphics.push_back(graphic);
    return graphics;
}

}  // namespace

namespace Tessaro {

std::shared_ptr<const ButtonFeedback> ButtonFeedback::Usual() {
    static auto usual = std::make_shared<const ButtonFeedback>();
    return usual;
}

Tween ButtonFeedback::Play(Ref<SceneObject> object, const AnimationData& data) {
    switch (data.type) {
        case AnimationType::Squeeze: {
            Vec2 by = data.squeeze * data.force;
            return Tweens::PunchScale(object, by, data.duration, data.vibrato, data.elasticity).InRealTime();
        }
        case AnimationType::Shake:
            return Tweens::PunchRotation(object, {0, 0, data.force}, data.duration, data.vibrato, data.elasticity)
                .InRealTime();
        case AnimationType::Pop:
            return Sequence(object)
                .Append(Tweens::Scale(object, 1 - data.force, data.duration).Eased(Ease::OutQuad))
                .Append(Tweens::Scale(object, 1, data.duration / 2).Eased(Ease::OutBack))
                .InRealTime();
        default:
            return {};
    }
}

void Button::OnClicked(const PointerTouch& touch) {
    PlayFeedbackAnimation(IsInteractable());
    SoundController::Play(SoundType::Click);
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

    const ButtonFeedback& feedback = *buttonFeedback;
    animationTween = ButtonFeedback::Play(
        Object(), interactable ? feedback.interactableAnimation : feedback.nonInteractableAnimation);
}

void Button::UpdateImageArray() {
    auto chosen = Get<ButtonTargetGraphics>();
    targetImages = chosen && !chosen->autoAssignGraphics ? chosen->GetTargetGraphics() : AllOn<ImageView>(*this);
}

void Button::UpdateTextArray() { targetTexts = AllOn<Label>(*this); }

void Button::ShowState(State state, bool instantly) {
    if (!buttonTransition) return ::Button::ShowState(state, instantly);
    const ButtonTransition& look = *buttonTransition;
    bool isDisabled = state == State::Disabled;
    if (isDisabled && targetTexts.empty()) UpdateTextArray();
    if (isDisabled && targetImages.empty()) UpdateImageArray();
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
            ::Button::ShowState(state, instantly);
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
