#include "field/battle/hud/damage_text.h"

#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "engine/math/random.h"
#include "engine/motion/transform_tweens.h"
#include "engine/ui/label.h"
#include "field/battle/hud/world_space_ui.h"

namespace {

constexpr float heightOverTarget = 1.3f;

}  // namespace

void DamageText::Show(float damage, Ref<SceneObject> target) {
    followTarget = target;
    Object()->SetActive(true);
    Follow();
    damageText->SetText(Format("{0}{1}", damage < 0 ? "-" : "+", std::lround(std::abs(damage))));
    PlayJump();
}

void DamageText::PlayJump() {
    jump.Kill();
    Ref<SceneObject> text = damageText->Object();
    text->transform.SetLocalPosition({});
    text->transform.SetLocalScale(Vec3::Zero());
    text->transform.SetLocalAngle(0);
    RandomSource& chance = Random::ForTheEye();
    float rise = chance.Range(60.f, 90.f), fall = chance.Range(-90.f, -60.f);
    aside = FreeSide(chance.Range(-60.f, 60.f));
    float tilt = chance.Range(-25.f, 25.f);

    Sequence steps(this);
    steps.Append(Tweens::Scale(text, endScaleMultiplier, 0.22f).Eased(Ease::OutBack, 4));
    steps.Insert(0, Tweens::MoveY(text, rise, 0.22f).Eased(Ease::OutQuad));
    steps.Insert(0, Tweens::MoveX(text, aside, 0.65f).Eased(Ease::OutQuad));
    steps.Insert(0, Tweens::Turn(text, tilt, 0.65f).Eased(Ease::OutQuad));
    steps.Wait(0.08f);
    steps.Append(Tweens::MoveY(text, fall, 0.35f).Eased(Ease::InQuad));
    steps.Join(Tweens::Scale(text, 0, 0.35f).Eased(Ease::InQuad));
    steps.Call([this] { Hide(); });
    jump = steps;
}

// Quick shots strike again before the last number has fallen, and the next unit stands close by.
float DamageText::FreeSide(float wanted) const {
    constexpr float width = 150, height = 70;
    const auto numbers = Object()->Parent()->GetAllInChildren<DamageText>();
    auto isFree = [&](float side) {
        return std::ranges::none_of(numbers, [&](const auto& other) {
            const Vec2 away = (other->Place().LocalPosition() - Place().LocalPosition()).XY();
            return other.Get() != this && std::abs(away.y) < height && std::abs(away.x + other->aside - side) < width;
        });
    };
    for (float side : {0.f, -width, width, -2 * width, 2 * width})
        if (isFree(wanted + side)) return wanted + side;
    return wanted;
}

void DamageText::SetColor(const Gradient& gradient) {
    damageText->Change([&](TextFormat& format) {
        Color upper = gradient.At(1), lower = gradient.At(0);
        format.corners = {lower, upper, upper, lower};
    });
}

void DamageText::Hide() {
    followTarget = nullptr;
    jump.Kill();
    Object()->SetActive(false);
}

void DamageText::OnDisabled() { jump.Kill(); }

void DamageText::OnLateFrame() {
    if (followTransform) Follow();
}

// Whoever is gone leaves it where he was: the view may move on.
void DamageText::Follow() {
    if (followTarget) place = followTarget->transform.Position().XY() + Vec2(0, heightOverTarget);
    WorldSpaceUI::PlaceOver(*Object(), place);
}
