#pragma once
#include <vector>

#include "engine/terrain/ground_profile.h"
#include "field/battlefield/enviromental_effects_controller.h"

// How the ground of one arena is dressed.
struct ArenaMapsData {
    std::vector<Ref<SceneObject>> props;  // templates
    Ref<SceneObject> background;          // pictures that stand right behind the ground
    GroundProfile ssProfile;
    Color bgColor;                  // of the earth
    std::vector<Color> waterColor;  // below, and at the surface
    EnviromentalEffectType enviromentalEffect{};
    float curveGroundChance = 0;  // that a usual match stands on curve ground in place of hills
};
