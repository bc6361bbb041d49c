#pragma once
#include <optional>

#include "core/global_events.h"
#include "field/combat/boost_effect.h"
#include "field/combat/shots_in_air.h"
#include "player/catalogue/projectile_data.h"

class Agent;
class Projectile;

// A shot as it was aimed.
struct Shot {
    std::shared_ptr<ProjectileData> data;
    int amount = 1;
    Vec2 from, direction;
    float force = 0;
    int level = 0;
    PlayingSide side = PlayingSide::None;  // none: whose turn it is
    bool isConfused = false;
    bool isComingFromPortal = false;
    BoostEffect boost = BoostEffect::NONE;
    Ref<Agent> agent;            // none: nobody in particular
    std::optional<Vec3> target;  // of those who think before they fire

    // By a unit, as it feels now: adrenalin makes it stronger. Who sees stars fires wide, and sees clear again.
    static Shot By(const Ref<Agent>& agent);
    // The aim, as far as this kind's projectiles may miss it.
    Vec2 Strayed() const;
    Ref<Projectile> Launch(Vec2 direction, ShotsInAir::Ticket& ticket) const;
    Ref<SceneObject> Copy() const;
};

// How a shot leaves its unit: one projectile after the other, each a little astray. Kinds that leave in another way
// have a volley of their own in field/combat/shots/.
class Volley {
public:
    explicit Volley(Shot shot) : shot(std::move(shot)), ticket(this->shot.amount) {}
    virtual ~Volley() = default;

    virtual Routine Fire();

protected:
    // The last one is out. Tells how many seconds the camera shall stay.
    virtual float OnFired() { return 0.15f; }
    void PanBack();

    const Shot shot;
    ShotsInAir::Ticket ticket;
};
