#pragma once
#include <memory>
#include <string>

#include "core/known_things.h"
#include "engine/math/color.h"
#include "engine/math/gradient.h"
#include "engine/math/vector.h"

namespace Tessaro {

enum class ShineEase { Linear, EaseIn, EaseOut, EaseInOut };
constexpr ShineEase LastNamed(ShineEase) { return ShineEase::EaseInOut; }
enum class BubbleSide { Left, Top, Right, Bottom };
constexpr BubbleSide LastNamed(BubbleSide) { return BubbleSide::Bottom; }
enum class BubbleSnapLine { Fill, HighlightOrShadow, Outline, Frame };
constexpr BubbleSnapLine LastNamed(BubbleSnapLine) { return BubbleSnapLine::Frame; }
enum class FrameRotationDir { Clockwise, CounterClockwise };
constexpr FrameRotationDir LastNamed(FrameRotationDir) { return FrameRotationDir::CounterClockwise; }
enum class FrameColorMode { Single, Gradient, Texture };
constexpr FrameColorMode LastNamed(FrameColorMode) { return FrameColorMode::Texture; }
enum class GradientDir { Vertical, Horizontal };
constexpr GradientDir LastNamed(GradientDir) { return GradientDir::Horizontal; }

// All that a plate can look like: the wishes, before a small rectangle sets limits to them.
//
// Sizes are units of the canvas, angles degrees. Four corners go top left, top right, bottom
// right, bottom left; four edges left, top, right, bottom.
struct BackgroundLook {
    bool use4WayCornerRadius = false;
    float radiusUniform = 10;
    Vec4 radius4{10, 10, 10, 10};

    bool enableOutline = true, use4WayOutline = false;
    float outlineUniform = 3;
    Vec4 outline4{3, 3, 3, 3};

    // A light band along the top and a dark one along the bottom make a plate a thing one can
    // press.
    bool enableHighlight = true;
    int highlightH = 6;
    bool enableShadow = true;
    int shadowH = 8;
    Color fillColor{0.95f, 0.95f, 0.95f, 1}, highlightColor{1, 1, 1, 1}, shadowColor{0.8f, 0.8f, 0.8f, 1},
        outlineColor{0, 0, 0, 1};

    bool enableInnerShadow = false;
    float innerShadowSize = 12, innerShadowDist = 0, innerShadowAng = -90, innerShadowChoke = 0;
    Color innerShadowColor{0, 0, 0, 0.6f};

    bool enableGradient = false;
    GradientDir gradientDir = GradientDir::Vertical;
    float gradientPos = 0, gradientScale = 1;
    Color gradientFrom{0.8f, 0.8f, 0.8f, 1}, gradientTo{1, 1, 1, 1};

    // The pattern is the picture of the widget; with a tiling of 1 it keeps its own size.
    bool enablePattern = false;
    std::string patternSprite;
    Vec2 patternTiling{1, 1}, patternOffset;
    bool patternOnFillOnly = false, perAxisTiling = false;
    float patternRotation = 0;
    Color patternColor;
    bool enableScrollX = false, enableScrollY = false, splitScrollSpeed = false;
    float scrollSpeed = 0.1f;
    Vec2 scrollSpeedXY{0.1f, 0.1f};
    bool enableSpin = false;
    float spinSpeed = 45;

    bool enableDistort = false;
    std::string distortTex;
    Vec2 distortTiling{1, 1}, distortOffset;
    float distortStrength = 0.1f;
    bool distortScrollX = false, distortScrollY = false, splitDistortSpeed = false;
    float distortScrollSpeed = 0.1f;
    Vec2 distortScrollXY{0.1f, 0.1f};

    // Slanted sides, by angles or by how far each corner moves inwards.
    bool enableCornerOffset = false, trapezoidAngleMode = true;
    float trapezoidAngleLeft = 0, trapezoidAngleRight = 0, trapezoidAngleTop = 0, trapezoidAngleBottom = 0;
    Vec4 cornerOffset, cornerOffsetY;

    bool enableDropShadow = false;
    Color dropShadowColor{0, 0, 0, 0.5f};
    Vec2 dropShadowOffset{0, -6};
    float dropShadowBlur = 0, dropShadowSpread = -2;
    bool dropShadowInFront = false;

    // A light that sweeps over the plate now and then.
    bool enableShine = false;
    Color shineColor{1, 1, 1, 0.5f};
    std::string shineTex;
    float shineWidthPercent = 10, shineRotation = 30, shineOffset = 50, shineSoftness = 1;
    float shineDuration = 1, shineDelay = 2;
    ShineEase shineEase = ShineEase::EaseInOut;
    bool shineExcludeOutline = true, shineExcludeHighlight = false, shineExcludeShadow = false,
         shineExcludeFrame = false, shineExcludeFill = false;
    bool shineDebug = false;  // holds it at one place
    float shineDebugPosition = 0.5f;

    bool enableGlow = false;
    Color glowColor{0.5f, 0.8f, 1, 0.8f};
    float glowSize = 20;
    bool glowOutlineEnabled = false;
    Color glowOutlineColor{0.3f, 0.6f, 1, 1};
    float glowOutlineThickness = 2;
    bool glowAnimateColor = false;
    std::shared_ptr<const Gradient> glowColorGradient = GlowColours(), glowOutlineGradient = GlowColours();
    float glowAnimSpeed = 1;
    ShineEase glowAnimEase = ShineEase::EaseInOut;

    bool bevelFillEnabled = false;
    float bevelFillDepth = 100, bevelFillSize = 2, bevelFillSoften = 1, bevelFillAngle = 90, bevelFillAltitude = 30,
          bevelFillHighlight = 0.2f, bevelFillShadow = 0.2f;
    bool bevelFrameEnabled = false;
    float bevelFrameDepth = 100, bevelFrameSize = 2, bevelFrameSoften = 1, bevelFrameAngle = 90,
          bevelFrameAltitude = 30, bevelFrameHighlight = 0.2f, bevelFrameShadow = 0.2f;

    // A ring between the outline and the fill.
    bool enableFrame = false, frameOverlay = false, use4WayFrame = false;
    float frameThicknessUniform = 4;
    Vec4 frameThickness4{4, 4, 4, 4};
    FrameColorMode frameColorMode = FrameColorMode::Single;
    Color frameColor{0.2f, 0.2f, 0.2f, 1};
    std::shared_ptr<const Gradient> frameGradient = RainbowColours();  // once around
    float frameGradientOffset = 0;
    std::string frameTexture;
    float frameTextureTiling = 1;
    bool frameAnimateColor = false;
    std::shared_ptr<const Gradient> frameColorGradient = FrameColours();
    float frameAnimSpeed = 1;
    ShineEase frameAnimEase = ShineEase::EaseInOut;
    bool frameAnimateRotation = false;
    float frameRotationSpeed = 1;
    FrameRotationDir frameRotationDir = FrameRotationDir::Clockwise;

    // The tail of a speech bubble.
    bool enableSpeechBubble = false;
    BubbleSide bubbleSide = BubbleSide::Bottom;
    BubbleSnapLine bubbleSnapLine = BubbleSnapLine::Fill;
    float bubblePosition = 20, bubbleWidth = 20, bubbleHeight = 10, bubblePointOffset = 0, bubblePointRadius = 2;

    // Lets only a part of the plate show what lies on it.
    bool enableAdvancedMasking = false, maskExcludeHighlight = false, maskExcludeShadow = false;

    static std::shared_ptr<const Gradient> GlowColours();
    static std::shared_ptr<const Gradient> FrameColours();
    static std::shared_ptr<const Gradient> RainbowColours();

    // What a style may leave to its plate.
    static constexpr auto Gradients = {&BackgroundLook::glowColorGradient, &BackgroundLook::glowOutlineGradient,
                                       &BackgroundLook::frameGradient, &BackgroundLook::frameColorGradient};

    friend bool operator==(const BackgroundLook&, const BackgroundLook&) = default;

    static void Fields(auto& field);
};

void BackgroundLook::Fields(auto& field) {
    using L = BackgroundLook;
    field("use4WayCornerRadius", &L::use4WayCornerRadius)("radiusUniform", &L::radiusUniform)("radius4", &L::radius4);
    field("enableOutline", &L::enableOutline)("use4WayOutline", &L::use4WayOutline);
    field("outlineUniform", &L::outlineUniform);
    field("outline4", &L::outline4)("enableHighlight", &L::enableHighlight)("highlightH", &L::highlightH);
    field("enableShadow", &L::enableShadow)("shadowH", &L::shadowH)("fillColor", &L::fillColor);
    field("highlightColor", &L::highlightColor)("shadowColor", &L::shadowColor)("outlineColor", &L::outlineColor);
    field("enableInnerShadow", &L::enableInnerShadow)("innerShadowSize", &L::innerShadowSize);
    field("innerShadowDist", &L::innerShadowDist)("innerShadowAng", &L::innerShadowAng);
    field("innerShadowChoke", &L::innerShadowChoke)("innerShadowColor", &L::innerShadowColor);
    field("enableGradient", &L::enableGradient)("gradientDir", &L::gradientDir)("gradientPos", &L::gradientPos);
    field("gradientScale", &L::gradientScale)("gradientFrom", &L::gradientFrom)("gradientTo", &L::gradientTo);
    field("enablePattern", &L::enablePattern)("patternSprite", &L::patternSprite, Known::Picture);
    field("patternTiling", &L::patternTiling);
    field("patternOffset", &L::patternOffset)("patternOnFillOnly", &L::patternOnFillOnly);
    field("perAxisTiling", &L::perAxisTiling)("patternRotation", &L::patternRotation)("patternColor", &L::patternColor);
    field("enableScrollX", &L::enableScrollX)("enableScrollY", &L::enableScrollY);
    field("splitScrollSpeed", &L::splitScrollSpeed);
    field("scrollSpeed", &L::scrollSpeed)("scrollSpeedXY", &L::scrollSpeedXY)("enableSpin", &L::enableSpin);
    field("spinSpeed", &L::spinSpeed)("enableDistort", &L::enableDistort);
    field("distortTex", &L::distortTex, Known::Picture)("distortTiling", &L::distortTiling);
    field("distortOffset", &L::distortOffset)("distortStrength", &L::distortStrength);
    field("distortScrollX", &L::distortScrollX);
    field("distortScrollY", &L::distortScrollY)("splitDistortSpeed", &L::splitDistortSpeed);
    field("distortScrollSpeed", &L::distortScrollSpeed)("distortScrollXY", &L::distortScrollXY);
    field("enableCornerOffset", &L::enableCornerOffset)("trapezoidAngleMode", &L::trapezoidAngleMode);
    field("trapezoidAngleLeft", &L::trapezoidAngleLeft)("trapezoidAngleRight", &L::trapezoidAngleRight);
    field("trapezoidAngleTop", &L::trapezoidAngleTop)("trapezoidAngleBottom", &L::trapezoidAngleBottom);
    field("cornerOffset", &L::cornerOffset)("cornerOffsetY", &L::cornerOffsetY);
    field("enableDropShadow", &L::enableDropShadow)("dropShadowColor", &L::dropShadowColor);
    field("dropShadowOffset", &L::dropShadowOffset)("dropShadowBlur", &L::dropShadowBlur);
    field("dropShadowSpread", &L::dropShadowSpread)("dropShadowInFront", &L::dropShadowInFront);
    field("enableShine", &L::enableShine)("shineColor", &L::shineColor);
    field("shineTex", &L::shineTex, Known::Picture)("shineWidthPercent", &L::shineWidthPercent);
    field("shineRotation", &L::shineRotation)("shineOffset", &L::shineOffset)("shineSoftness", &L::shineSoftness);
    field("shineDuration", &L::shineDuration)("shineDelay", &L::shineDelay)("shineEase", &L::shineEase);
    field("shineExcludeOutline", &L::shineExcludeOutline)("shineExcludeHighlight", &L::shineExcludeHighlight);
    field("shineExcludeShadow", &L::shineExcludeShadow)("shineExcludeFrame", &L::shineExcludeFrame);
    field("shineExcludeFill", &L::shineExcludeFill)("enableGlow", &L::enableGlow)("glowColor", &L::glowColor);
    field("glowSize", &L::glowSize)("glowOutlineEnabled", &L::glowOutlineEnabled);
    field("glowOutlineColor", &L::glowOutlineColor);
    field("glowOutlineThickness", &L::glowOutlineThickness)("glowAnimateColor", &L::glowAnimateColor);
    field("glowColorGradient", &L::glowColorGradient)("glowOutlineGradient", &L::glowOutlineGradient);
    field("glowAnimSpeed", &L::glowAnimSpeed)("glowAnimEase", &L::glowAnimEase);
    field("bevelFillEnabled", &L::bevelFillEnabled)("bevelFillDepth", &L::bevelFillDepth);
    field("bevelFillSize", &L::bevelFillSize)("bevelFillSoften", &L::bevelFillSoften);
    field("bevelFillAngle", &L::bevelFillAngle);
    field("bevelFillAltitude", &L::bevelFillAltitude)("bevelFillHighlight", &L::bevelFillHighlight);
    field("bevelFillShadow", &L::bevelFillShadow)("bevelFrameEnabled", &L::bevelFrameEnabled);
    field("bevelFrameDepth", &L::bevelFrameDepth)("bevelFrameSize", &L::bevelFrameSize);
    field("bevelFrameSoften", &L::bevelFrameSoften)("bevelFrameAngle", &L::bevelFrameAngle);
    field("bevelFrameAltitude", &L::bevelFrameAltitude)("bevelFrameHighlight", &L::bevelFrameHighlight);
    field("bevelFrameShadow", &L::bevelFrameShadow)("enableFrame", &L::enableFrame)("frameOverlay", &L::frameOverlay);
    field("use4WayFrame", &L::use4WayFrame)("frameThicknessUniform", &L::frameThicknessUniform);
    field("frameThickness4", &L::frameThickness4)("frameColorMode", &L::frameColorMode)("frameColor", &L::frameColor);
    field("frameGradient", &L::frameGradient)("frameGradientOffset", &L::frameGradientOffset);
    field("frameTexture", &L::frameTexture, Known::Picture)("frameTextureTiling", &L::frameTextureTiling);
    field("frameAnimateColor", &L::frameAnimateColor)("frameColorGradient", &L::frameColorGradient);
    field("frameAnimSpeed", &L::frameAnimSpeed);
    field("frameAnimEase", &L::frameAnimEase)("frameAnimateRotation", &L::frameAnimateRotation);
    field("frameRotationSpeed", &L::frameRotationSpeed)("frameRotationDir", &L::frameRotationDir);
    field("enableSpeechBubble", &L::enableSpeechBubble)("bubbleSide", &L::bubbleSide);
    field("bubbleSnapLine", &L::bubbleSnapLine);
    field("bubblePosition", &L::bubblePosition)("bubbleWidth", &L::bubbleWidth)("bubbleHeight", &L::bubbleHeight);
    field("bubblePointOffset", &L::bubblePointOffset)("bubblePointRadius", &L::bubblePointRadius);
    field("enableAdvancedMasking", &L::enableAdvancedMasking)("maskExcludeHighlight", &L::maskExcludeHighlight);
    field("maskExcludeShadow", &L::maskExcludeShadow);
}

}  // namespace Tessaro
