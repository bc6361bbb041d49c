#pragma once
#include "core/global_events.h"
#include "engine/object/component.h"
#include "player/catalogue/particle_enums.h"

class Collider;
class HealthBar;
class HelperShield;
enum class SoundType;

// A wall of light in front of a castle. It stops the opponent's shots, but for beams, and lets its own side's pass.
class ShieldSpawnable : public Component {
public:
    // Set in the template.
    Ref<SceneObject> sr;
    Ref<Collider> col;
    float maxHP = 5;  // where the opponent's strength is unknown

    PlayingSide playingSide = PlayingSide::None;
    float _hp = 0, _maxHPComputed = 0;
    int level = 1;
    Ref<HelperShield> helperShield;
    Ref<HealthBar> _hpUI;
    bool _isDestroyed = false;

    void Init(PlayingSide _playingSide, int _level, Ref<HelperShield> _helperShield);
    void ApplyDamage(float dmg);
    void ApplyDamagePercent(float percent);
    void ApplyTurnCollisionState(PlayingSide currentlyPlaying);
    void DestroyShield();

    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    void SetStrength();
    void Show(SoundType sound, ParticleEnums effect, float size) const;
    Routine Vanish();
};
