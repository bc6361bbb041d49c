#include "engine/draw/rehearsal.h"

const Mesh& Rehearsal::Shape() {
    speck.Clear();
    if (shaders.empty()) return speck;
    material = Material::Of(shaders.back());
    shaders.pop_back();
    speck.AddQuad({}, {}, Color::Clear());
    return speck;
}
