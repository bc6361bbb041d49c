#include "scenes/castle/tower.h"

#include "engine/draw/sprite.h"
#include "engine/physics/layers.h"
#include "field/castle/damage/sprite_merger_test.h"
#include "field/castle/damage/tower_generator.h"

Ref<TowerGenerator> AddTower() {
    auto object = SceneObject::Create("Tower");
    auto tower = object->Add<TowerGenerator>();
    tower->roofSprite = Sprite::Find("castle/roof_warm_4");
    tower->bottomPoint = SceneObject::Create("Foot", object);
    tower->bottomPoint->transform.SetLocalPosition({0, -0.35f, 0});
    tower->holder = SceneObject::Create("Blocks", object);

    auto baker = tower->holder->Add<SpriteMergerTest>();
    baker->isCastle = false;
    baker->targetRoot = SceneObject::Create("Baked", object);
    baker->targetRoot->layer = Layers::Ground;  // shots of both sides strike it
    return tower;
}
