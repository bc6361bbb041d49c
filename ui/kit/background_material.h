#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/draw/material.h"
#include "ui/kit/background_look.h"

namespace Tessaro {

// Which form of the plate's shader a look needs. The simple ones are much cheaper.
enum class ShaderType {
    Full,
    Optimized,
    OptimizedTrapezoid,
    OptimizedFrame,
    OptimizedTrapezoidFrame,
    OptimizedSpeechBubble,
    OptimizedTrapezoidSpeechBubble,
    Masking
};
ShaderType ShaderTypeFor(const BackgroundLook& look);
// What makes a plate dear to draw.
std::vector<std::string> FeaturesPreventingOptimization(const BackgroundLook& look);

// The material of a plate. Plates that look the same share one, so that they are drawn in one
// go; it goes when the last of them does.
class BackgroundMaterial {
public:
    // The look as it fits the size.
    static std::shared_ptr<BackgroundMaterial> For(const BackgroundLook& look, Vec2 size);
    ~BackgroundMaterial();
    BackgroundMaterial(const BackgroundMaterial&) = delete;

    // None without a shader.
    static std::shared_ptr<Material> MaterialOf(const std::shared_ptr<BackgroundMaterial>& shared);
    // For the middle of a plate, which shows nothing but an opaque fill.
    static std::shared_ptr<Material> CoreOf(BackgroundMaterial& shared, const BackgroundLook& look);

    // Moves shine, glow and frame on. All who share it may call it; the first one in a frame
    // counts. Everything follows the time since the start, so that all plates sweep together.
    void Animate(const BackgroundLook& look);

private:
    explicit BackgroundMaterial(std::string key) : key(std::move(key)) {}

    std::string key;
    std::shared_ptr<Material> material, core;
    long animatedFrame = -1;
};

// How far an animation has come, from 0 to 1.
float ShineProgress(const BackgroundLook& look, double now);
float SwingProgress(float cyclesPerSecond, ShineEase ease, double now);

}  // namespace Tessaro
