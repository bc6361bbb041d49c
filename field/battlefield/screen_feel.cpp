#include "field/battlefield/screen_feel.h"

#include <cmath>

#include "engine/object/frame.h"
#include "field/battlefield/camera_controller.h"
#include "ui/vibrations_controller.h"

namespace {

// Seconds. The world stands still when the blast is at its brightest, not before it can be seen.
constexpr double untilStill = 0.06, stillness = 0.06, betweenStills = 1, untilGlass = 1;
constexpr float gently = 0.35f;

}  // namespace

void ScreenFeel::Pulse::Begin(float strength, float seconds) {
    if (strength < Strength()) return;
    strongest = strength;
    duration = seconds;
    begin = Time::UnscaledNow();
}

float ScreenFeel::Pulse::Strength() const {
    const float left = 1 - float(Time::UnscaledNow() - begin) / std::max(duration, 0.01f);
    return left > 0 ? strongest * left * left : 0;
}

void ScreenFeel::ShakeHard() {
    shake.Begin(0.025f, 0.4f);
    PartColours();
    Bend();
    LightUp();
    // A row of blasts would stutter.
    if (Time::UnscaledNow() - lastStill < betweenStills) return;
    lastStill = Time::UnscaledNow();
    After(untilStill, [] { Frame::HoldStill(stillness); });
}

void ScreenFeel::OnStarted() {
    shaken = Camera::Main();
    if (!glassCamera || !glass) return;
    // The first hit would wait for it, and so would the scene's first picture.
    After(untilGlass, [this] {
        if (!savesPower) FitGlass();
    });
}

void ScreenFeel::OnLateFrame() {
    Shake();
    ShowGlass();
}

// The picture comes a little nearer, so that it never shows what lies beyond its edges.
void ScreenFeel::Shake() {
    if (!shaken) return;
    const auto framing = CameraController::Instance();
    float reach = framing && framing->isPlayerAiming ? 0 : shake.Strength();
    if (savesPower || !VibrationsController::useVibration) reach *= gently;
    const float time = float(std::fmod(Time::UnscaledNow(), 100.));
    const Vec2 swing{std::sin(time * 71), std::cos(time * 89)};
    shaken->shownPart = {reach * (1 + swing.x / shaken->Aspect()), reach * (1 + swing.y), 1 - 2 * reach, 1 - 2 * reach};
}

void ScreenFeel::FitGlass() {
    auto& behind = glassCamera->shownBefore;
    const Vec2 screen = glassCamera->TargetSize();
    if (behind && behind->Size() == screen) return;
    behind = std::make_shared<Texture>(int(screen.x), int(screen.y), Texture::Format::Bytes);
    behind->isOpaque = true;
    glass->SetSprite(Sprite::Of(behind));
}

void ScreenFeel::ShowGlass() {
    if (!glassCamera || !glass) return;
    const float bend = lens.Strength(), parting = chroma.Strength(), light = flash.Strength();
    const bool isSeen = !savesPower && bend + parting + light > 0;
    glassCamera->SetEnabled(isSeen);
    if (!isSeen) return;
    FitGlass();
    glass->SetMode(SpriteRenderer::Mode::Sliced, glassCamera->View().Size());
    glass->material->SetFloat("_Lens", bend);
    glass->material->SetFloat("_Chroma", parting);
    glass->material->SetFloat("_Flash", light);
}
