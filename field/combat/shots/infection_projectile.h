#pragma once
#include <memory>
#include <vector>

#include "engine/math/vector.h"
#include "engine/object/component.h"

class ParticleSystem;
class Projectile;
struct ProjectileData;

// Spreads from where an infection struck, in all directions, and eats a hole at the end of each way.
class InfectionProjectile : public Component {
public:
    // Set in the template.
    std::vector<Ref<ParticleSystem>> particles;
    Vec2 minMaxDistance{1.2f, 2.6f};

    std::shared_ptr<ProjectileData> projectileData;
    Ref<Projectile> projectile;
    std::vector<Vec2> directions;

    void TriggerInfection(std::shared_ptr<ProjectileData> projectileData, Ref<Projectile> projectile);
    // Whether it would lie too near to a way that is taken.
    bool AngleTooLow(Vec2 dir) const;

    void OnStarted() override;

private:
    Vec2 DrawDirection() const;
    Routine LerpPosition(Vec2 startPos, Vec2 target, float time, int index);
};
