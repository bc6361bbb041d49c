#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/base/known.h"
#include "engine/draw/sprite.h"
#include "engine/math/color.h"

// One picture behind an arena, repeated to both sides as far as anybody can see.
struct ArenaBackgroundLayer {
    enum class BlendType { Normal, Color };
    friend constexpr BlendType LastNamed(BlendType) { return BlendType::Color; }

    std::string picture;
    std::shared_ptr<const Sprite> sprite;  // of the picture
    float distance = 0.1f;                 // how fast it goes by: 0 is the sky, 1 the ground
    float scale = 1;
    float speedXWorld = 0;  // of clouds, in units a second
    bool fadeBottom = false;
    float fadeDistanceWorld = 1;
    // Darker at its foot, lighter at its top.
    float gradientStrength = 0, gradientDark = 1, gradientLight = 1;
    float xPositionWorld = 0, yPositionWorld = 0;  // of its lower edge, above the ground's base
    Color tint{1, 1, 1, 1};
    BlendType tintBlendType = BlendType::Normal;
    float tintColorBlendStrength = 1, tintColorLightnessInfluence = 0;
    // Copies with gaps between them, counted in widths of the picture.
    bool repeatEnabled = false;
    int repeatGapMin = 0, repeatGapMax = 0, repeatSeed = 0;
    bool repeatRandomizeY = false;
    float repeatRandomizeYMinWorld = 0, repeatRandomizeYMaxWorld = 0;

    static void Fields(auto& field) {
        using L = ArenaBackgroundLayer;
        field("picture", &L::picture, Known::Picture)("distance", &L::distance)("scale", &L::scale);
        field("speedXWorld", &L::speedXWorld);
        field("fadeBottom", &L::fadeBottom)("fadeDistanceWorld", &L::fadeDistanceWorld);
        field("gradientStrength", &L::gradientStrength)("gradientDark", &L::gradientDark);
        field("gradientLight", &L::gradientLight)("xPositionWorld", &L::xPositionWorld);
        field("yPositionWorld", &L::yPositionWorld)("tint", &L::tint)("tintBlendType", &L::tintBlendType);
        field("tintColorBlendStrength", &L::tintColorBlendStrength);
        field("tintColorLightnessInfluence", &L::tintColorLightnessInfluence);
        field("repeatEnabled", &L::repeatEnabled)("repeatGapMin", &L::repeatGapMin);
        field("repeatGapMax", &L::repeatGapMax)("repeatSeed", &L::repeatSeed);
        field("repeatRandomizeY", &L::repeatRandomizeY)("repeatRandomizeYMinWorld", &L::repeatRandomizeYMinWorld);
        field("repeatRandomizeYMaxWorld", &L::repeatRandomizeYMaxWorld);
    }
};

// All that is seen behind an arena: a sky and up to eight layers, the farthest first.
struct ArenaBackgroundSO {
    static constexpr int MostLayers = 8;

    Color topColor{0, 1, 1, 1}, bottomColor{0, 0, 1, 1};         // of the sky
    bool separateTopColor = false, separateBottomColor = false;  // beyond the gradient's zone
    Color separateTopColorValue{0, 1, 1, 1}, separateBottomColorValue{0, 0, 1, 1};
    float baseGradientZoneHeightWorld = 10;
    float mainMenuYOffsetWorld = 0, battleYOffsetWorld = 0;
    std::vector<ArenaBackgroundLayer> layers;

    static void Fields(auto& field) {
        using B = ArenaBackgroundSO;
        field("topColor", &B::topColor)("bottomColor", &B::bottomColor)("separateTopColor", &B::separateTopColor);
        field("separateTopColorValue", &B::separateTopColorValue)("separateBottomColor", &B::separateBottomColor);
        field("separateBottomColorValue", &B::separateBottomColorValue);
        field("baseGradientZoneHeightWorld", &B::baseGradientZoneHeightWorld);
        field("mainMenuYOffsetWorld", &B::mainMenuYOffsetWorld)("battleYOffsetWorld", &B::battleYOffsetWorld);
        field("layers", &B::layers);
    }
};
