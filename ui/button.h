#pragma once
#include <memory>
#include <vector>

#include "engine/motion/transform_tweens.h"
#include "engine/ui/controls.h"
#include "engine/ui/image_view.h"

namespace Tessaro {

// What a press feels like. Many buttons share one.
struct ButtonFeedback {
    enum class AnimationType { None, Squeeze, Shake, Pop };
    struct AnimationData {
        AnimationType type = AnimationType::None;
        float force = 0;  // a share of the size, or degrees of a shake
        float duration = 0;
        int vibrato = 10;
        float elasticity = 1;
        Vec2 squeeze{1, -0.6f};  // how a squeeze divides its force: wider, and flatter by less
    };
    AnimationData interactableAnimation{AnimationType::Squeeze, 0.1f, 0.15f, 10, 0.6f};
    AnimationData nonInteractableAnimation{AnimationType::Shake, 10, 0.2f, 20, 1};

    static std::shared_ptr<const ButtonFeedback> Usual();

    // Plays one on any object, in real time.
    static Tween Play(Ref<SceneObject> object, const AnimationData& data);
};

// How a button shows that it can't be used.
struct ButtonTransition {
    enum class Transition { SpriteSwap, ColorTintOnly, MaterialSwap };
    Transition transition = Transition::ColorTintOnly;
    std::shared_ptr<const Sprite> disabledSprite;
    std::shared_ptr<Material> grayscaleMaterial;
    bool colorTintText = false;  // also where the material is swapped
    Color defaultColor, disabledColorText{0.9f, 0.1f, 0.1f, 1}, disabledColor{1, 1, 1, 0.6f};
};

// On a button of which not every picture shall fade: a lock stays bright.
class ButtonTargetGraphics : public Component {
public:
    bool autoAssignGraphics = true;  // all, none the less
    std::vector<Ref<Graphic>> targetGraphics;

    const std::vector<Ref<Graphic>>& GetTargetGraphics() const { return targetGraphics; }
};

// The button of the game: one feels, sees and hears that it was pressed, also when it can't
// be used.
class Button : public ::Button {
public:
    std::shared_ptr<const ButtonFeedback> buttonFeedback = ButtonFeedback::Usual();
    std::shared_ptr<const ButtonTransition> buttonTransition;  // none: the tints of every control
    std::vector<Ref<Graphic>> targetImages,
        targetTexts;  // what fades with it: all that lies on it, unless others are set

    void UpdateImageArray();
    void UpdateTextArray();

    void PlayFeedbackAnimation(bool interactable);

    void OnClicked(const PointerTouch& touch) override;

protected:
    void ShowState(State state, bool instantly) override;

private:
    void SwapSprite(bool isDisabled);

    Tween animationTween;
    std::shared_ptr<const Sprite> ownSprite;  // while the other one is shown
};

}  // namespace Tessaro
