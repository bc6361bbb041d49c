#include "devtools/scripts/test_destruction_pa.h"

#include "engine/draw/camera.h"
#include "engine/input/input.h"
#include "engine/math/random.h"
#include "engine/physics/physics.h"
#include "field/combat/blasts.h"
#include "player/catalogue/projectile_data.h"

void TestDestructionPA::OnFrame() {
    if (!Input::IsPressed()) return;
    const Vec2 at = Camera::Main()->ScreenToWorld(Input::Pointer());
    for (const auto& hit : Physics::AllInCircle(at, distance, castleMask))
        Blasts::Cut(*hit, projectileData->desShape, at, distance, Random::Range(0.f, 360.f));
}
