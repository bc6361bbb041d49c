#include "engine/draw/renderers.h"
#include "field/combat/shots/kinds.h"

namespace {

// A rocket that opens its hatch on the way, and rains fire from there on.
class Napalm : public Projectile {
    std::shared_ptr<ProjectileData> napalmProjectileData;
    std::shared_ptr<const Sprite> napalmHatchOpenSprite;
    Ref<SpriteRenderer> picture;
    bool startSpawningNapal = false;
    static constexpr float apart = 0.25f;
    float napalmSpawnTime = apart;  // since the last drop: the first one falls at once

    void Dress(Ref<SpriteRenderer> rocket) override {
        picture = rocket;
        napalmProjectileData = ProjectileData::Find("NapalmDrop");
        napalmHatchOpenSprite = Sprite::Find("projectiles/rocket_open");
    }

    void OnLaunched() override {
        constexpr double untilHatchOpens = 0.5;
        After(untilHatchOpens, [this] {
            if (detectedHit) return;
            startSpawningNapal = true;
            picture->SetSprite(napalmHatchOpenSprite);
        });
    }

    bool Fly() override {
        if (!startSpawningNapal) return true;
        napalmSpawnTime += Time::Delta();
        if (napalmSpawnTime < apart) return true;
        napalmSpawnTime -= apart;
        Drop();
        return true;
    }

    void Drop() {
        const Vec2 down = Vec2(rb->Velocity().x > 0 ? 4 : -4, -5).Normalized();
        auto drop = Instantiate(napalmProjectileData->gObject, Place().Position())->Get<Projectile>();
        drop->Init(down, projectileData->minMaxForce.y, napalmProjectileData, level, playingSide);
        ShotsInAir::Ticket().Launch(drop->Object());
    }
};

}  // namespace

Ref<Projectile> AddNapalm(Ref<SceneObject> shot) { return shot->Add<Napalm>(); }
