#pragma once
#include <memory>

#include "engine/draw/renderers.h"

// Fills the shape that a line encloses, and follows it wherever it goes.
class Fill2DPolygon : public Component {
public:
    // Set by the scene.
    Ref<LineRenderer> lineRenderer;
    std::shared_ptr<Material> fillMaterial;
    Color color;

    void SetMaterial(std::shared_ptr<Material> material);

    void OnWoken() override;
    void OnLateFrame() override;

private:
    Ref<MeshRenderer> meshRenderer;
};
