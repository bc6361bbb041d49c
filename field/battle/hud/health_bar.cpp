#include "field/battle/hud/health_bar.h"

#include "engine/ui/controls.h"
#include "engine/ui/label.h"
#include "field/battle/hud/world_space_ui.h"
#include "ui/kit/background.h"

float HealthBar::VisibleFill(float share) {
    if (share <= 0) return 0;
    return LerpUnclamped(sliderMinVisible, 1, Clamp01((share - sliderVisualMin) / (1 - sliderVisualMin)));
}

void HealthBar::SetColor(const Gradient& gradient) {
    healthFillImage->Change([&](Tessaro::BackgroundLook& look) {
        look.enableGradient = true;
        look.gradientFrom = gradient.At(0);
        look.gradientTo = gradient.At(1);
    });
}

void HealthBar::ForceChange(float normalizedValue, int level) {
    trail.Kill();
    healthSlider->SetQuietly(VisibleFill(normalizedValue));
    whiteSlider->SetQuietly(VisibleFill(normalizedValue));
    levelText->SetText(std::to_string(level));
}

void HealthBar::OnTakeDamage(float normalizedValue, float damage, Ref<SceneObject> pos) {
    SetFollowTarget(pos);
    Show();
    healthSlider->SetQuietly(VisibleFill(normalizedValue));
    Trail(whiteSlider, VisibleFill(normalizedValue));
    RestartHideTimer();
    if (auto markers = WorldSpaceUI::Instance()) markers->PlayDamageText(-damage, pos);
}

void HealthBar::OnHeal(float normalizedValue, float damage, Ref<SceneObject> pos) {
    SetFollowTarget(pos);
    Show();
    whiteSlider->SetQuietly(VisibleFill(normalizedValue));
    Trail(healthSlider, VisibleFill(normalizedValue));
    RestartHideTimer();
    if (auto markers = WorldSpaceUI::Instance()) markers->PlayDamageText(damage, pos);
}

void HealthBar::Trail(Ref<Slider> slider, float to) {
    trail.Kill();
    trail = Tweens::To(slider, &Slider::Value, &Slider::SetQuietly, to, whiteAnimDuration)
                .Eased(Ease::Linear)
                .Delayed(delayBeforeWhite);
}

void HealthBar::RestartHideTimer() {
    hideTimer.Stop();
    if (autoHideEnabled) hideTimer = After(autoHideDelay, [this] { Hide(); });
}

void HealthBar::Show() { Object()->SetActive(true); }

void HealthBar::Hide() {
    hideTimer.Stop();
    trail.Kill();
    followTarget = nullptr;
    Object()->SetActive(false);
}

void HealthBar::Unbind() {
    isBinded = false;
    Hide();
}

void HealthBar::OnLateFrame() {
    if (followTransform && followTarget)
        WorldSpaceUI::PlaceOver(*Object(), followTarget->transform.Position().XY() + Vec2(0, offset));
}
