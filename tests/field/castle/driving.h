#pragma once

#include "engine/terrain/spline_shape.h"
#include "field/castle/castle_maker.h"
#include "field/castle/castle_manager.h"
#include "field/castle/drive/castle_movement.h"
#include "field/castle/drive/castle_sway.h"
#include "field/castle/drive/castle_sway_impulse_move.h"
#include "field/castle/drive/movement_handler.h"

// A castle of nothing but its outline, on the real rig, and land to drive on.
struct DrivingCastle {
    Ref<CastleManager> castle;
    Ref<CastleMovement> movement;
    Ref<CastleSway> sway;

    // Stands with its foot at this place.
    DrivingCastle(PlayingSide side, Vec2 place, int columns = 3, float height = 3) {
        auto rig = SceneObject::Create("Rig");
        rig->transform.SetPosition(place + Vec2{0, 3});
        movement = rig->Add<CastleMovement>();
        auto ground = rig->Add<MovementHandler>();
        AddContact(rig, -1, movement->leftPoint, movement->leftRotator, ground->leftWheelGraphicsHolder);
        AddContact(rig, 1, movement->rightPoint, movement->rightRotator, ground->rightWheelGraphicsHolder);
        ground->wheelLeft = movement->leftPoint;
        ground->wheelRight = movement->rightPoint;

        auto holder = SceneObject::Create("Sway", rig), body = SceneObject::Create("Castle", holder);
        castle = body->Add<CastleManager>();
        castle->playingSide = side;
        castle->castleMaker = body->Add<CastleMaker>();
        castle->bottomPoint = SceneObject::Create("Foot", body);
        float half = float(columns) / 2;
        for (Vec2 corner : {Vec2{-half, -0.5f}, Vec2{half, height - 0.5f}})
            castle->castleMaker->bounds.push_back(Point(body, corner));
        for (int i = 0; i < columns; ++i) movement->wheelPoints.push_back(Point(body, {float(i) - half + 0.5f, -0.1f}));
        movement->castleHolder = holder;
        movement->castleTransform = body;
        holder->Add<CastleSwayImpulseMove>();
        sway = holder->Add<CastleSway>();
    }

    static Ref<SceneObject> Point(Ref<SceneObject> parent, Vec2 place) {
        auto point = SceneObject::Create("Point", parent);
        point->transform.SetLocalPosition(place);
        return point;
    }

    float X() const { return movement->Place().Position().x; }

private:
    static void AddContact(Ref<SceneObject> rig, float x, Ref<SceneObject>& contact, Ref<SceneObject>& rotator,
                           Ref<SceneObject>& graphics) {
        contact = Point(rig, {x, -1.1f});
        graphics = Point(contact, {});
        rotator = Point(graphics, {});
    }
};

// A ridge from -60 to 60 whose height a function tells.
template <class Height>
Ref<SplineShape> AddLand(Height height) {
    auto land = SceneObject::Create("Land");
    land->layer = Layers::Ground;
    auto shape = land->Add<SplineShape>();
    land->Add<SplineCollider>();
    for (int x = -60; x <= 60; ++x) shape->line.Add({Vec2{float(x), float(height(float(x)))}});
    for (int i = 0; i < shape->line.Count(); ++i) shape->line.Smooth(i);
    shape->Refresh();
    return shape;
}
