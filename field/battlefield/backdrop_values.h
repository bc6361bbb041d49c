#pragma once
#include <string>
#include <vector>

#include "engine/draw/shader_property.h"
#include "field/battlefield/arena_background.h"

// The names of all values that describe a background. Finding one is slow, so all are found once.
struct BackdropValues {
    // One for each layer: "_LayerScale0" to "_LayerScale7".
    struct OfLayer {
        std::vector<ShaderProperty> ids;
        OfLayer(const std::string& name) {
            for (int i = 0; i < ArenaBackgroundSO::MostLayers; ++i) ids.emplace_back(name + std::to_string(i));
        }
        ShaderProperty operator[](size_t i) const { return ids[i]; }
    };

    ShaderProperty layerCount = "_LayerCount", baseY = "_LayerBaseY", globalOffsetY = "_GlobalOffsetY";
    ShaderProperty cameraX = "_CameraX", refX = "_RefX", transitionOffsetX = "_TransitionOffsetX";
    ShaderProperty topColor = "_TopColor", bottomColor = "_BottomColor";
    ShaderProperty useTop = "_UseSeparateTopColor", separateTop = "_SeparateTopColor";
    ShaderProperty useBottom = "_UseSeparateBottomColor", separateBottom = "_SeparateBottomColor";
    ShaderProperty zoneHeight = "_BaseGradientZoneHeight", clipMinX = "_ClipMinX", clipMaxX = "_ClipMaxX";
    ShaderProperty maskWidth = "_LayerRepeatMaskWidth", maskAtlas = "_LayerRepeatMaskAtlas";

    OfLayer tex{"_LayerTex"}, area{"_LayerArea"}, parallax{"_LayerParallax"}, scale{"_LayerScale"};
    OfLayer speedX{"_LayerSpeedX"}, fadeBottom{"_LayerFadeBottom"}, fadeDistance{"_LayerFadeDistance"};
    OfLayer gradientStrength{"_LayerGradientStrength"}, gradientDark{"_LayerGradientDark"};
    OfLayer gradientLight{"_LayerGradientLight"}, worldWidth{"_LayerWorldWidth"};
    OfLayer offsetX{"_LayerOffsetX"}, offsetY{"_LayerOffsetY"}, tint{"_LayerTint"};
    OfLayer blendType{"_LayerTintBlendType"}, blendStrength{"_LayerTintColorBlendStrength"};
    OfLayer lightness{"_LayerTintColorLightnessInfluence"}, repeats{"_LayerRepeatEnabled"};
    OfLayer gapMin{"_LayerRepeatGapMin"}, gapMax{"_LayerRepeatGapMax"}, seed{"_LayerRepeatSeed"};
    OfLayer randomizesY{"_LayerRepeatRandomizeY"}, randomMin{"_LayerRepeatRandomizeYMin"};
    OfLayer randomMax{"_LayerRepeatRandomizeYMax"};

    static const BackdropValues& Ids() {
        static const BackdropValues ids;
        return ids;
    }
};
