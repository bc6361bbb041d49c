#include "field/castle/castle_bottom.h"

#include "engine/draw/renderers.h"
#include "engine/motion/sequence.h"
#include "field/battle/battle_controller.h"
#include "field/castle/castle_maker.h"
#include "field/castle/drive/castle_movement.h"

namespace {

constexpr float slowness = 0.25f;
constexpr int turnsToThaw = 2;

}  // namespace

void CastleBottom::OnWoken() {
    sr = Get<SpriteRenderer>();
    if (sr) baseColor = sr->GetColor();
    GlobalEvents::onTurnEnd.Add(this, &CastleBottom::UpdateTurn);
}

void CastleBottom::Init(PlayingSide _playingSide, Color color, Ref<CastleMovement> _castleMovement) {
    playingSide = _playingSide;
    frozenColor = color;
    castleMovement = _castleMovement;
}

void CastleBottom::FlashRed(float inDuration, float hold, float outDuration, float intensity) {
    if (!sr) return;
    flash.Kill();
    const Color red = Lerp(baseColor, Color{1, 0, 0, baseColor.a}, intensity);
    const Color rest = isSlowed ? frozenColor : baseColor;
    const auto tint = [this](Color color, float seconds) {
        return Tweens::To(sr, &SpriteRenderer::GetColor, &SpriteRenderer::SetColor, color, seconds);
    };
    Sequence sequence(this);
    sequence.Append(tint(red, inDuration)).Wait(hold).Append(tint(rest, outDuration)).InRealTime();
    flash = sequence;
}

void CastleBottom::Tint(Color color, float seconds) {
    if (!sr) return;
    flash.Kill();
    flash = Tweens::To(sr, &SpriteRenderer::GetColor, &SpriteRenderer::SetColor, color, seconds).InRealTime();
}

void CastleBottom::FadeFrost(float opacity) {
    auto castle = GetInParents<CastleMaker>();
    if (!castle || !castle->freezeHolder) return;
    for (const auto& frost : castle->freezeHolder->GetAllInChildren<SpriteRenderer>())
        Tweens::To(frost, &SpriteRenderer::GetColor, &SpriteRenderer::SetColor, Color::White().WithAlpha(opacity),
                   0.3f);
}

Ref<CastleMovement> CastleBottom::ListedMovement() const {
    auto battle = BattleController::Instance();
    return battle && playingSide != PlayingSide::None ? battle->castleMovers[size_t(playingSide)] : nullptr;
}

// A strong drive breaks the ice sooner.
void CastleBottom::SetSlowed(float _secondsNeededToBreakSlow) {
    isSlowed = true;
    turnsSinceSlowed = 0;
    secondsDrivingSlowed = 0;
    const float power = castleMovement ? castleMovement->GetPower() : 0;
    secondsNeededToBreakSlow = std::clamp(_secondsNeededToBreakSlow - (power - 0.2f), 0.5f, 5.f);
    Tint(frozenColor, 0.5f);
    FadeFrost(1);
    if (auto movement = GetInParents<CastleMovement>()) movement->FreezeWheels(frozenColor);
    if (auto movement = ListedMovement()) movement->StartSlowDown(slowness);
}

void CastleBottom::StopSlowDoown() {
    isSlowed = false;
    turnsSinceSlowed = 0;
    secondsDrivingSlowed = 0;
    Tint(baseColor, 0.5f);
    FadeFrost(0);
    if (auto movement = GetInParents<CastleMovement>()) movement->UnfreezeWheels();
    if (auto movement = ListedMovement()) movement->StopSlowDown();
}

void CastleBottom::OnFrame() {
    if (!isSlowed || !castleMovement || !castleMovement->isMoving()) return;
    secondsDrivingSlowed += Time::Delta();
    if (secondsDrivingSlowed >= secondsNeededToBreakSlow) StopSlowDoown();
}

void CastleBottom::UpdateTurn(PlayingSide side) {
    if (side == playingSide && isSlowed && ++turnsSinceSlowed >= turnsToThaw) StopSlowDoown();
}

void CastleBottom::OnDisabled() {
    flash.Kill();
    if (sr) sr->SetColor(baseColor);
}
