#include "engine/draw/rehearsal.h"

#include <utility>

#include "engine/object/time.h"

const Mesh& Rehearsal::Shape() {
    if (std::exchange(frame, Time::Frame()) == Time::Frame()) return speck;
    speck.Clear();
    if (materials.empty()) return speck;
    material = materials.back();
    materials.pop_back();
    speck.AddQuad({}, {}, Color::White());
    return speck;
}
