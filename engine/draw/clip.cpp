#include "engine/draw/clip.h"

#include <epoxy/gl.h>

#include <cmath>

#include "engine/draw/gpu.h"

Clip::Clip(Rect area) {
    if (!Gpu::IsThere()) return;
    // To whole pixels: neighbours with a common edge neither overlap nor leave a gap.
    const Vec2 low{std::round(area.x), std::round(area.y)}, high{std::round(area.Max().x), std::round(area.Max().y)};
    glEnable(GL_SCISSOR_TEST);
    glScissor(int(low.x), int(low.y), int(std::max(0.f, high.x - low.x)), int(std::max(0.f, high.y - low.y)));
}

Clip::~Clip() {
    if (Gpu::IsThere()) glDisable(GL_SCISSOR_TEST);
}
