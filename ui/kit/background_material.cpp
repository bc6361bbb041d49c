#include "ui/kit/background_material.h"

#include <array>
#include <cmath>
#include <unordered_map>

#include "engine/draw/image.h"
#include "engine/draw/sprite.h"
#include "engine/math/angle.h"
#include "engine/object/time.h"

namespace Tessaro {

namespace {

using L = const BackgroundLook&;

Vec4 Of(Color c) { return {c.r, c.g, c.b, c.a}; }
Vec4 Of(float x) { return {x, 0, 0, 0}; }
Vec4 Of(Vec2 v) { return {v.x, v.y, 0, 0}; }
Vec4 If(bool isOn, Vec4 value) { return isOn ? value : Vec4{}; }

Vec4 Scroll(bool x, bool y, bool isSplit, Vec2 each, float both) {
    return {x ? (isSplit ? each.x : both) : 0, y ? (isSplit ? each.y : both) : 0, 0, 0};
}

float ShineExclusions(L l) {
    return float(l.shineExcludeOutline + 2 * l.shineExcludeHighlight + 4 * l.shineExcludeShadow +
                 8 * l.shineExcludeFrame + 16 * l.shineExcludeFill);
}

// The side on which a bubble's tail stands: how long it is, what its round corners take of
// it, and how far the plate reaches behind it.
struct TailSide {
    float length, firstRadius, lastRadius, depth;
};

TailSide SideOf(L l, Vec2 size) {
    const Vec4& r = l.radius4;
    if (l.bubbleSide == BubbleSide::Top) return {size.x, r.x, r.y, size.y};
    if (l.bubbleSide == BubbleSide::Bottom) return {size.x, r.w, r.z, size.y};
    float bands = l.bubbleSnapLine == BubbleSnapLine::Fill ? float(l.highlightH + l.shadowH) : 0;
    float length = std::max(size.y - bands, 0.f);
    return l.bubbleSide == BubbleSide::Left ? TailSide{length, r.w, r.x, size.x} : TailSide{length, r.z, r.y, size.x};
}

float TailPosition(L l, Vec2 size) {
    TailSide side = SideOf(l, size);
    float room = side.length - side.firstRadius - side.lastRadius;
    if (room <= 0) return 0;
    // Along a standing side the lower corner counts as part of the way.
    bool isLying = l.bubbleSide == BubbleSide::Top || l.bubbleSide == BubbleSide::Bottom;
    return std::clamp((l.bubblePosition - (isLying ? side.firstRadius : 0)) / room, 0.f, 1.f);
}

// What the shader reads, and where it comes from.
struct Value {
    const char* name;
    bool isVector;
    Vec4 (*of)(L look, Vec2 size);
};
const Value values[] = {
    {"_Radius", true, [](L l, Vec2) { return l.radius4; }},
    {"_Outline", true, [](L l, Vec2) { return l.outline4; }},
    {"_HighlightH", false, [](L l, Vec2) { return Of(float(l.highlightH)); }},
    {"_ShadowH", false, [](L l, Vec2) { return Of(float(l.shadowH)); }},
    {"_OutlineColor", true, [](L l, Vec2) { return Of(l.outlineColor); }},
    {"_FillColor", true, [](L l, Vec2) { return Of(l.fillColor); }},
    {"_HighlightColor", true, [](L l, Vec2) { return Of(l.highlightColor); }},
    {"_ShadowColor", true, [](L l, Vec2) { return Of(l.shadowColor); }},

    {"_InnerShadowSize", false, [](L l, Vec2) { return If(l.enableInnerShadow, Of(l.innerShadowSize)); }},
    {"_InnerShadowDist", false, [](L l, Vec2) { return If(l.enableInnerShadow, Of(l.innerShadowDist)); }},
    {"_InnerShadowAng", false, [](L l, Vec2) { return If(l.enableInnerShadow, Of(l.innerShadowAng)); }},
    {"_InnerShadowChoke", false, [](L l, Vec2) { return If(l.enableInnerShadow, Of(l.innerShadowChoke)); }},
    {"_InnerShadowColor", true, [](L l, Vec2) { return If(l.enableInnerShadow, Of(l.innerShadowColor)); }},

    {"_BevelFillEnabled", false, [](L l, Vec2) { return Of(l.bevelFillEnabled); }},
    {"_BevelFillDepth", false, [](L l, Vec2) { return If(l.bevelFillEnabled, Of(l.bevelFillDepth)); }},
    {"_BevelFillSize", false, [](L l, Vec2) { return If(l.bevelFillEnabled, Of(l.bevelFillSize)); }},
    {"_BevelFillSoften", false, [](L l, Vec2) { return If(l.bevelFillEnabled, Of(l.bevelFillSoften)); }},
    {"_BevelFillAngle", false, [](L l, Vec2) { return If(l.bevelFillEnabled, Of(l.bevelFillAngle)); }},
    {"_BevelFillAltitude", false, [](L l, Vec2) { return If(l.bevelFillEnabled, Of(l.bevelFillAltitude)); }},
    {"_BevelFillHighlight", false, [](L l, Vec2) { return If(l.bevelFillEnabled, Of(l.bevelFillHighlight)); }},
    {"_BevelFillShadow", false, [](L l, Vec2) { return If(l.bevelFillEnabled, Of(l.bevelFillShadow)); }},
    {"_BevelFrameEnabled", false, [](L l, Vec2) { return Of(l.bevelFrameEnabled); }},
    {"_BevelFrameDepth", false, [](L l, Vec2) { return If(l.bevelFrameEnabled, Of(l.bevelFrameDepth)); }},
    {"_BevelFrameSize", false, [](L l, Vec2) { return If(l.bevelFrameEnabled, Of(l.bevelFrameSize)); }},
    {"_BevelFrameSoften", false, [](L l, Vec2) { return If(l.bevelFrameEnabled, Of(l.bevelFrameSoften)); }},
    {"_BevelFrameAngle", false, [](L l, Vec2) { return If(l.bevelFrameEnabled, Of(l.bevelFrameAngle)); }},
    {"_BevelFrameAltitude", false, [](L l, Vec2) { return If(l.bevelFrameEnabled, Of(l.bevelFrameAltitude)); }},
    {"_BevelFrameHighlight", false, [](L l, Vec2) { return If(l.bevelFrameEnabled, Of(l.bevelFrameHighlight)); }},
    {"_BevelFrameShadow", false, [](L l, Vec2) { return If(l.bevelFrameEnabled, Of(l.bevelFrameShadow)); }},

    {"_GradientParams", true,
     [](L l, Vec2) {
         bool isHorizontal = l.gradientDir == GradientDir::Horizontal;
         return If(l.enableGradient, {float(isHorizontal), float(!isHorizontal), l.gradientPos, l.gradientScale});
     }},
    {"_GradientFrom", true, [](L l, Vec2) { return If(l.enableGradient, Of(l.gradientFrom)); }},
    {"_GradientTo", true, [](L l, Vec2) { return If(l.enableGradient, Of(l.gradientTo)); }},

    {"_PatternFillOnly", false, [](L l, Vec2) { return Of(l.enablePattern && l.patternOnFillOnly); }},
    {"_PatternRot", false, [](L l, Vec2) { return If(l.enablePattern, Of(ToRadians(l.patternRotation))); }},
    {"_PatternColor", true, [](L l, Vec2) { return If(l.enablePattern, Of(l.patternColor)); }},
    {"_PatternST", true,
     [](L l, Vec2) {
         Vec2 tiling = l.patternTiling, offset = l.patternOffset;
         return If(l.enablePattern, {tiling.x, l.perAxisTiling ? tiling.y : tiling.x, offset.x, offset.y});
     }},
    {"_PatternScrollSpeed", true,
     [](L l, Vec2) {
         return If(l.enablePattern,
                   Scroll(l.enableScrollX, l.enableScrollY, l.splitScrollSpeed, l.scrollSpeedXY, l.scrollSpeed));
     }},
    {"_PatternSpinSpeed", false,
     [](L l, Vec2) { return If(l.enablePattern && l.enableSpin, Of(ToRadians(l.spinSpeed))); }},

    {"_DistortST", true,
     [](L l, Vec2) {
         return If(l.enableDistort, {l.distortTiling.x, l.distortTiling.y, l.distortOffset.x, l.distortOffset.y});
     }},
    {"_DistortScrollSpeed", true,
     [](L l, Vec2) {
         return If(l.enableDistort, Scroll(l.distortScrollX, l.distortScrollY, l.splitDistortSpeed, l.distortScrollXY,
                                           l.distortScrollSpeed));
     }},
    {"_DistortStrength", false, [](L l, Vec2) { return If(l.enableDistort, Of(l.distortStrength)); }},

    {"_CornerOffset", true, [](L l, Vec2) { return If(l.enableCornerOffset, l.cornerOffset); }},
    {"_CornerOffsetY", true, [](L l, Vec2) { return If(l.enableCornerOffset, l.cornerOffsetY); }},

    {"_DropShadowColor", true, [](L l, Vec2) { return If(l.enableDropShadow, Of(l.dropShadowColor)); }},
    {"_DropShadowOffset", true, [](L l, Vec2) { return If(l.enableDropShadow, Of(l.dropShadowOffset)); }},
    {"_DropShadowBlur", false, [](L l, Vec2) { return If(l.enableDropShadow, Of(l.dropShadowBlur)); }},
    {"_DropShadowSpread", false, [](L l, Vec2) { return If(l.enableDropShadow, Of(l.dropShadowSpread)); }},
    {"_DropShadowInFront", false, [](L l, Vec2) { return Of(l.enableDropShadow && l.dropShadowInFront); }},

    {"_ShineColor", true, [](L l, Vec2) { return If(l.enableShine, Of(l.shineColor)); }},
    {"_ShineWidth", false, [](L l, Vec2 size) { return If(l.enableShine, Of(size.x * l.shineWidthPercent * 0.01f)); }},
    {"_ShineRotation", false, [](L l, Vec2) { return If(l.enableShine, Of(ToRadians(l.shineRotation))); }},
    {"_ShineOffset", false, [](L l, Vec2) { return If(l.enableShine, Of(l.shineOffset)); }},
    {"_ShineSoftness", false, [](L l, Vec2) { return If(l.enableShine, Of(l.shineSoftness)); }},
    {"_ShineExcludeMask", false, [](L l, Vec2) { return If(l.enableShine, Of(ShineExclusions(l))); }},

    {"_GlowColor", true, [](L l, Vec2) { return If(l.enableGlow, Of(l.glowColor)); }},
    {"_GlowSize", false, [](L l, Vec2) { return If(l.enableGlow, Of(l.glowSize)); }},
    {"_GlowOutlineEnabled", false, [](L l, Vec2) { return Of(l.enableGlow && l.glowOutlineEnabled); }},
    {"_GlowOutlineColor", true, [](L l, Vec2) { return If(l.enableGlow, Of(l.glowOutlineColor)); }},
    {"_GlowOutlineThickness", false, [](L l, Vec2) { return If(l.enableGlow, Of(l.glowOutlineThickness)); }},

    {"_FrameEnabled", false, [](L l, Vec2) { return Of(l.enableFrame); }},
    {"_FrameOverlay", false, [](L l, Vec2) { return Of(l.enableFrame && l.frameOverlay); }},
    {"_FrameThickness", true, [](L l, Vec2) { return If(l.enableFrame, l.frameThickness4); }},
    {"_FrameColor", true, [](L l, Vec2) { return If(l.enableFrame, Of(l.frameColor)); }},
    {"_FrameColorMode", false, [](L l, Vec2) { return If(l.enableFrame, Of(float(l.frameColorMode))); }},
    {"_FrameTextureTiling", false, [](L l, Vec2) { return If(l.enableFrame, Of(l.frameTextureTiling)); }},
    {"_FrameGradientOffset", false, [](L l, Vec2) { return If(l.enableFrame, Of(l.frameGradientOffset)); }},

    {"_BubbleEnabled", false, [](L l, Vec2) { return Of(l.enableSpeechBubble); }},
    {"_BubbleSide", false, [](L l, Vec2) { return If(l.enableSpeechBubble, Of(float(l.bubbleSide))); }},
    {"_BubbleSnapLine", false, [](L l, Vec2) { return If(l.enableSpeechBubble, Of(float(l.bubbleSnapLine))); }},
    {"_BubblePosition", false, [](L l, Vec2 size) { return If(l.enableSpeechBubble, Of(TailPosition(l, size))); }},
    {"_BubbleWidth", false,
     [](L l, Vec2 size) { return If(l.enableSpeechBubble, Of(SideOf(l, size).length * l.bubbleWidth * 0.01f)); }},
    {"_BubbleHeight", false,
     [](L l, Vec2 size) { return If(l.enableSpeechBubble, Of(SideOf(l, size).depth * l.bubbleHeight * 0.01f)); }},
    {"_BubblePointOffset", false, [](L l, Vec2) { return If(l.enableSpeechBubble, Of(l.bubblePointOffset)); }},
    {"_BubblePointRadius", false, [](L l, Vec2) { return If(l.enableSpeechBubble, Of(l.bubblePointRadius)); }},
    {"_MaskingExclude", false,
     [](L l, Vec2) { return Of(float(2 * l.maskExcludeHighlight + 4 * l.maskExcludeShadow)); }},
};

bool HasSlantedCorners(L l) {
    float sum = 0;
    for (const Vec4& v : {l.cornerOffset, l.cornerOffsetY})
        sum += std::abs(v.x) + std::abs(v.y) + std::abs(v.z) + std::abs(v.w);
    return l.enableCornerOffset && sum > 0.001f;
}

// Whether the outline and the frame are as thick on all sides, never reach beyond the round of a
// corner, and go round the tail, if there is one.
bool IsEven(L l) {
    if (l.enableSpeechBubble && l.bubbleSnapLine >= BubbleSnapLine::Outline) return false;
    Vec4 edge = l.outline4, frame = l.enableFrame ? l.frameThickness4 : Vec4{}, r = l.radius4;
    auto isSame = [](const Vec4& v) { return v.x == v.y && v.y == v.z && v.z == v.w; };
    return isSame(edge) && isSame(frame) && std::min({r.x, r.y, r.z, r.w}) >= edge.x + frame.x && !HasSlantedCorners(l);
}

// The switches of the shader file; none of them is its cheapest form.
std::set<std::string> KeywordsOf(L l) {
    const std::pair<const char*, bool> switches[] = {
        {"MASKING", l.enableAdvancedMasking},
        {"TRAPEZOID", HasSlantedCorners(l)},
        {"EVEN", IsEven(l)},
        {"BANDS", l.highlightH > 0 || l.shadowH > 0},
        {"GRADIENT", l.enableGradient},
        {"PATTERN", l.enablePattern && Sprite::Find(l.patternSprite)},
        {"USE_DISTORT", l.enableDistort},
        {"FRAME", l.enableFrame},
        {"FRAME_COLORS", l.enableFrame && l.frameColorMode != FrameColorMode::Single},
        {"BUBBLE", l.enableSpeechBubble},
        {"BEVEL", l.bevelFillEnabled || l.bevelFrameEnabled},
        {"INNER_SHADOW", l.enableInnerShadow && l.innerShadowSize > 0},
        {"SHINE", l.enableShine},
        {"SHINE_PICTURE", l.enableShine && !l.shineTex.empty()},
        {"GLOW", l.enableGlow},
        {"DROP_SHADOW", l.enableDropShadow}};
    std::set<std::string> keywords;
    for (auto [keyword, isOn] : switches)
        if (isOn) keywords.insert(keyword);
    return keywords;
}

std::shared_ptr<Texture> BakeFrameGradient(const Gradient& gradient) {
    constexpr int width = 256;
    Image row(width, 1);
    for (int i = 0; i < width; ++i) row.At(i, 0) = gradient.At(float(i) / (width - 1));
    return std::make_shared<Texture>(row, Texture::Edges::Repeat);
}

void SetPictures(Material& material, L l) {
    auto set = [&](const char* texture, const char* area, const std::shared_ptr<const Sprite>& picture) {
        if (!picture) return;
        material.SetTexture(texture, picture->texture);
        material.SetVector(area, {picture->uv.x, picture->uv.y, picture->uv.width, picture->uv.height});
    };
    auto named = [](const std::string& name) { return name.empty() ? nullptr : Sprite::Find(name); };
    const auto pattern = named(l.patternSprite);
    if (pattern) material.SetVector("_PatternPixels", Of(pattern->pixels));
    set("_MainTex", "_PatternArea", pattern);
    set("_DistortTex", "_DistortArea", named(l.distortTex));
    set("_ShineTex", "_ShineArea", named(l.shineTex));
    set("_FrameGradientTex", "_FrameGradientArea", named(l.frameTexture));
    if (l.enableFrame && l.frameColorMode == FrameColorMode::Gradient && l.frameGradient)
        set("_FrameGradientTex", "_FrameGradientArea", Sprite::Of(BakeFrameGradient(*l.frameGradient)));
}

template <class T>
void Append(std::string& key, const T& value) {
    key.append(reinterpret_cast<const char*>(&value), sizeof(value));
}

// What is animated has to be part of it too: who shares a material shares its motion.
void AppendMotion(std::string& key, L l) {
    if (l.enableShine) {
        for (float x : {l.shineDuration, l.shineDelay, l.shineDebug ? l.shineDebugPosition : -1}) Append(key, x);
        Append(key, l.shineEase);
    }
    if (l.enableGlow && l.glowAnimateColor) {
        for (auto* gradient : {l.glowColorGradient.get(), l.glowOutlineGradient.get()}) Append(key, gradient);
        Append(key, l.glowAnimSpeed);
        Append(key, l.glowAnimEase);
    }
    if (!l.enableFrame) return;
    Append(key, l.frameAnimateRotation
                    ? (l.frameRotationDir == FrameRotationDir::Clockwise ? 1 : -1) * l.frameRotationSpeed
                    : 0.f);
    Append(key, l.frameAnimateColor ? l.frameColorGradient.get() : nullptr);
    Append(key, l.frameAnimSpeed);
    Append(key, l.frameAnimEase);
}

std::string KeyOf(L look, const std::array<Vec4, std::size(values)>& shown) {
    std::string key;
    for (const std::string& keyword : KeywordsOf(look)) key += keyword + " ";
    Append(key, shown);
    for (auto* picture : {&look.distortTex, &look.shineTex, &look.frameTexture}) key += *picture + " ";
    Append(key, look.enableFrame ? look.frameGradient.get() : nullptr);
    if (look.enablePattern) key += look.patternSprite;
    AppendMotion(key, look);
    return key;
}

// Stays until the process ends: the last plates may go after everything else.
auto& pool = *new std::unordered_map<std::string, std::weak_ptr<BackgroundMaterial>>;

float Eased(ShineEase ease, float f) {
    switch (ease) {
        case ShineEase::EaseIn:
            return f * f;
        case ShineEase::EaseOut:
            return 1 - (1 - f) * (1 - f);
        case ShineEase::EaseInOut:
            return f < 0.5f ? 2 * f * f : 1 - (2 - 2 * f) * (2 - 2 * f) / 2;
        default:
            return f;
    }
}

}  // namespace

std::vector<std::string> FeaturesPreventingOptimization(const BackgroundLook& l) {
    std::vector<std::string> names;
    for (auto [name, isOn] : {std::pair{"Advanced Masking", l.enableAdvancedMasking},
                              {"Pattern Distortion", l.enableDistort},
                              {"Inner Shadow", l.enableInnerShadow},
                              {"Drop Shadow", l.enableDropShadow},
                              {"Inner Bevel (Fill)", l.bevelFillEnabled},
                              {"Inner Bevel (Frame)", l.bevelFrameEnabled},
                              {"Frame + Speech Bubble", l.enableFrame && l.enableSpeechBubble}})
        if (isOn) names.push_back(name);
    return names;
}

ShaderType ShaderTypeFor(const BackgroundLook& l) {
    if (l.enableAdvancedMasking) return ShaderType::Masking;
    if (!FeaturesPreventingOptimization(l).empty()) return ShaderType::Full;
    auto type = l.enableFrame          ? ShaderType::OptimizedFrame
                : l.enableSpeechBubble ? ShaderType::OptimizedSpeechBubble
                                       : ShaderType::Optimized;
    return HasSlantedCorners(l) ? ShaderType(int(type) + 1) : type;
}

std::shared_ptr<BackgroundMaterial> BackgroundMaterial::For(const BackgroundLook& look, Vec2 size) {
    std::array<Vec4, std::size(values)> shown;
    for (size_t i = 0; i < std::size(values); ++i) shown[i] = values[i].of(look, size);
    std::string key = KeyOf(look, shown);
    std::weak_ptr<BackgroundMaterial>& place = pool[key];
    if (auto shared = place.lock()) return shared;

    std::shared_ptr<BackgroundMaterial> fresh(new BackgroundMaterial(std::move(key)));
    place = fresh;
    fresh->material = Material::Of("UI/Background");
    if (!fresh->material) return fresh;
    Material& material = *fresh->material;
    for (size_t i = 0; i < std::size(values); ++i)
        values[i].isVector ? material.SetVector(values[i].name, shown[i])
                           : material.SetFloat(values[i].name, shown[i].x);
    for (const std::string& keyword : KeywordsOf(look)) material.SetKeyword(keyword, true);
    SetPictures(material, look);
    fresh->Animate(look);
    return fresh;
}

BackgroundMaterial::~BackgroundMaterial() {
    auto place = pool.find(key);
    if (place != pool.end() && place->second.expired()) pool.erase(place);
}

std::shared_ptr<Material> BackgroundMaterial::MaterialOf(const std::shared_ptr<BackgroundMaterial>& shared) {
    return shared ? shared->material : nullptr;
}

std::shared_ptr<Material> BackgroundMaterial::CoreOf(BackgroundMaterial& shared, const BackgroundLook& look) {
    if (shared.core || !shared.material) return shared.core;
    shared.core = Material::Of("UI/Background");
    shared.core->TakeValuesOf(*shared.material);
    shared.core->SetKeyword("CORE", true);
    shared.core->SetKeyword("GRADIENT", look.enableGradient);
    shared.core->isOpaque = true;
    return shared.core;
}

void BackgroundMaterial::Animate(const BackgroundLook& l) {
    if (animatedFrame == Time::Frame() || !material) return;
    animatedFrame = Time::Frame();
    double now = Time::UnscaledNow();
    if (l.enableShine) material->SetFloat("_ShineProgress", ShineProgress(l, now));
    if (l.enableGlow && l.glowAnimateColor) {
        float progress = SwingProgress(l.glowAnimSpeed, l.glowAnimEase, now);
        if (l.glowColorGradient) material->SetColor("_GlowColor", l.glowColorGradient->At(progress));
        if (l.glowOutlineGradient) material->SetColor("_GlowOutlineColor", l.glowOutlineGradient->At(progress));
    }
    if (!l.enableFrame) return;
    if (l.frameColorMode != FrameColorMode::Single && l.frameAnimateRotation) {
        double speed = l.frameRotationDir == FrameRotationDir::Clockwise ? l.frameRotationSpeed : -l.frameRotationSpeed;
        double turned = l.frameGradientOffset + speed * now;
        material->SetFloat("_FrameGradientOffset", float(turned - std::floor(turned)));
    } else if (l.frameColorMode == FrameColorMode::Single && l.frameAnimateColor && l.frameColorGradient) {
        material->SetColor("_FrameColor",
                           l.frameColorGradient->At(SwingProgress(l.frameAnimSpeed, l.frameAnimEase, now)));
    }
}

float ShineProgress(const BackgroundLook& l, double now) {
    if (l.shineDebug) return l.shineDebugPosition;
    double local = std::fmod(now, double(l.shineDuration) + l.shineDelay);
    return local < l.shineDuration ? Eased(l.shineEase, float(local / l.shineDuration)) : 0;
}

// Forth in one cycle, back in the next.
float SwingProgress(float cyclesPerSecond, ShineEase ease, double now) {
    double cycles = now * cyclesPerSecond, whole = std::floor(cycles);
    float progress = Eased(ease, float(cycles - whole));
    return std::fmod(whole, 2) == 0 ? progress : 1 - progress;
}

}  // namespace Tessaro
