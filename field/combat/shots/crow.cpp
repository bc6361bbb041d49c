#include "engine/draw/renderers.h"
#include "field/combat/shots/kinds.h"
#include "field/combat/units/sprite_animation.h"

namespace {

// Flies in waves around its path, every second one the other way round, and strikes where it is seen.
class Crow : public Projectile {
    float crowFactor = 0;
    int crowIndex = 0;  // on which side it begins; one that a gate has made flies straight

    void Dress(Ref<SpriteRenderer> picture) override {
        constexpr float scale = 0.35f;  // it waves three units high, as seen from an object that is this much smaller
        Place().SetLocalScale({scale, scale, 1});
        Transform& visual = projectileVisual->transform;
        visual.SetLocalScale(visual.LocalScale() * Vec3(1 / scale, 1 / scale, 1));
        Object()->Child("Trail")->SetParent(projectileVisual, SceneObject::Keep::LocalPlace);

        auto wings = SceneObject::Create("Wings", projectileVisual);
        wings->transform.SetLocalPosition({-0.05f, 0.08f});
        for (float stroke : {1.f, 0.35f, -0.7f, 0.35f}) {
            auto wing = SceneObject::Create("Picture", wings)->Add<SpriteRenderer>();
            wing->SetSprite(Sprite::Find("projectiles/crow_wing"));
            wing->order = picture->order + 1;
            wing->Place().SetLocalScale({1, stroke, 1});
        }
        wings->Add<SpriteAnimation>()->secondsPerFrame = 0.07f;
    }

    void JoinVolley(int index, int) override { TriggerCrow(index); }
    void TriggerCrow(int index) { crowIndex = index % 2 ? 1 : -1; }

    bool Fly() override {
        crowFactor += Time::Delta() * 5;
        projectileVisual->transform.SetLocalPosition({0, std::sin(crowFactor) * 3 * float(crowIndex)});
        return true;
    }

    Vec2 ProbePoint() const override { return projectileVisual->transform.Position().XY(); }
};

}  // namespace

Ref<Projectile> AddCrow(Ref<SceneObject> shot) { return shot->Add<Crow>(); }
