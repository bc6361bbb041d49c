#include "engine/draw/rehearsal.h"

const Mesh& Rehearsal::Shape() {
    speck.Clear();
    if (materials.empty()) return speck;
    material = materials.back();
    materials.pop_back();
    speck.AddQuad({}, {}, Color::Clear());
    return speck;
}
