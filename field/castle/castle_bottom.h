#pragma once
#include "core/global_events.h"
#include "engine/math/color.h"
#include "engine/motion/tween.h"
#include "engine/object/component.h"

class CastleMovement;
class SpriteRenderer;

// The base of a castle. It flashes red when it is hit. Ice slows the castle, until it has driven itself free or has
// waited for two of its turns.
class CastleBottom : public Component {
public:
    Ref<SpriteRenderer> sr;
    bool isSlowed = false;
    int turnsSinceSlowed = 0;
    PlayingSide playingSide = PlayingSide::None;
    Color frozenColor;
    Ref<CastleMovement> castleMovement;
    float secondsNeededToBreakSlow = 1, secondsDrivingSlowed = 0;

    void Init(PlayingSide _playingSide, Color color, Ref<CastleMovement> _castleMovement);
    void FlashRed(float inDuration, float hold, float outDuration, float intensity);
    void SetSlowed(float _secondsNeededToBreakSlow);
    void StopSlowDoown();
    void UpdateTurn(PlayingSide _playingSide);

    void OnWoken() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    void Tint(Color color, float seconds);
    void FadeFrost(float opacity);
    Ref<CastleMovement> ListedMovement() const;

    Color baseColor;
    Tween flash;
};
