#pragma once
#include <memory>

#include "engine/object/component.h"
#include "engine/physics/layers.h"

struct ProjectileData;

// Tears holes into whatever can be destroyed, wherever a developer taps.
class TestDestructionPA : public Component {
public:
    float distance = 3;
    LayerMask castleMask = Layers::Usual;
    std::shared_ptr<const ProjectileData> projectileData;  // whose shape the holes have

    void OnFrame() override;
};
