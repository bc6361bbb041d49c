/*
 * Translates a background record into shader values, one set for the whole picture and one for
 * each layer slot. Each write or read goes through Values, which picks the target: the renderer's
 * own overrides, or the shared material while dontUpdateInPlayMode is set. ApplyBackground fills
 * that target through Write and WriteLayer, while the setters change single values that Write
 * leaves alone. OnFrame watches the flag and carries the values over when it is switched on.
 */
#include "field/battlefield/parallax_background_controller.h"

#include "field/battlefield/backdrop_values.h"
#include "field/battlefield/layer_repeat_mask_cache.h"

namespace {

constexpr int maskWidth = 256;
constexpr size_t slots = ArenaBackgroundSO::MostLayers;

const BackdropValues& Ids() { return BackdropValues::Ids(); }

void WriteLayer(Material& values, size_t i, const ArenaBackgroundLayer& layer) {
    // Index i picks the same slot in each of the id arrays, so it has to stay below slots.
    const BackdropValues& id = Ids();
    const Sprite* sprite = layer.sprite.get();
    // A layer without a sprite gets the full texture area, a white texture and a width of 1, so
    // that nothing of a former sprite stays in its slot.
    Rect area = sprite ? sprite->uv : Rect{0, 0, 1, 1};
    values.SetTexture(id.tex[i], ParallaxBackgroundController::GetSafeTexture(sprite ? sprite->texture : nullptr));
    values.SetVector(id.area[i], {area.x, area.y, area.width, area.height});
    values.SetFloat(id.worldWidth[i], sprite ? sprite->Size().x : 1);
    values.SetFloat(id.parallax[i], layer.distance);
    values.SetFloat(id.scale[i], layer.scale);
    values.SetFloat(id.speedX[i], layer.speedXWorld);
    values.SetFloat(id.fadeBottom[i], layer.fadeBottom);
    values.SetFloat(id.fadeDistance[i], layer.fadeDistanceWorld);
    values.SetFloat(id.gradientStrength[i], layer.gradientStrength);
    values.SetFloat(id.gradientDark[i], layer.gradientDark);
    values.SetFloat(id.gradientLight[i], layer.gradientLight);
    values.SetFloat(id.offsetX[i], layer.xPositionWorld);
    values.SetFloat(id.offsetY[i], layer.yPositionWorld);
    values.SetColor(id.tint[i], layer.tint);
    values.SetFloat(id.blendType[i], float(layer.tintBlendType));
    values.SetFloat(id.blendStrength[i], layer.tintColorBlendStrength);
    values.SetFloat(id.lightness[i], layer.tintColorLightnessInfluence);
    // The material takes floats here, so a switch becomes 0 or 1 and the blend type above its
    // number.
    values.SetFloat(id.repeats[i], layer.repeatEnabled);
    values.SetFloat(id.gapMin[i], float(layer.repeatGapMin));
    values.SetFloat(id.gapMax[i], float(layer.repeatGapMax));
    values.SetFloat(id.seed[i], float(layer.repeatSeed));
    values.SetFloat(id.randomizesY[i], layer.repeatRandomizeY);
    values.SetFloat(id.randomMin[i], layer.repeatRandomizeYMinWorld);
    values.SetFloat(id.randomMax[i], layer.repeatRandomizeYMaxWorld);
}

// Fills the slots that a background doesn't use. It is built once, on first use, and differs from
// a default layer only in its distance of 0.
const ArenaBackgroundLayer& EmptyLayer() {
    static const ArenaBackgroundLayer empty = [] {
        ArenaBackgroundLayer layer;
        layer.distance = 0;
        return layer;
    }();
    return empty;
}

}  // namespace

void ParallaxBackgroundController::Init() {
    if (!spriteRenderer) spriteRenderer = Get<SpriteRenderer>();
    // Values written into the overrides earlier are dropped here, so a base height or clip range
    // meant to last has to be set after Init.
    if (spriteRenderer) spriteRenderer->ClearOverrides();
}

Material* ParallaxBackgroundController::Values() {
    if (!spriteRenderer) spriteRenderer = Get<SpriteRenderer>();
    if (!spriteRenderer) return nullptr;
    // The result can be null in shared mode too, when the renderer has no material. Callers
    // therefore test the pointer and not the renderer.
    return IsShared() ? spriteRenderer->material.get() : &spriteRenderer->Overrides();
}

void ParallaxBackgroundController::Write(Material& values, const ArenaBackgroundSO& background, float offsetY) {
    const BackdropValues& id = Ids();
    // Layers beyond the last slot get no values, since the id arrays have no place for them.
    const size_t count = std::min(background.layers.size(), slots);
    values.SetFloat(id.layerCount, float(count));
    values.SetFloat(id.globalOffsetY, offsetY);
    values.SetColor(id.topColor, background.topColor);
    values.SetColor(id.bottomColor, background.bottomColor);
    values.SetFloat(id.useTop, background.separateTopColor);
    values.SetColor(id.separateTop, background.separateTopColorValue);
    values.SetFloat(id.useBottom, background.separateBottomColor);
    values.SetColor(id.separateBottom, background.separateBottomColorValue);
    values.SetFloat(id.zoneHeight, background.baseGradientZoneHeightWorld);
    // The shader has to know the same width with which the atlas is built in the next line; change
    // both through the constant.
    values.SetFloat(id.maskWidth, maskWidth);
    values.SetTexture(id.maskAtlas, LayerRepeatMaskCache::GetAtlas(background.layers, maskWidth));
    // Unused slots are written as well, or the layers of the last background would remain in them.
    // With three layers, slots 0 to 2 get theirs and the rest get EmptyLayer.
    for (size_t i = 0; i < slots; ++i) WriteLayer(values, i, i < count ? background.layers[i] : EmptyLayer());
}

void ParallaxBackgroundController::ApplyBackground(std::shared_ptr<const ArenaBackgroundSO> background,
                                                   bool useBattleYOffset) {
    Material* values = Values();
    if (!values) return;
    // No background means no layers: the count of 0 is enough, and colours and slots keep their
    // old values.
    if (!background) {
        values->SetFloat(Ids().layerCount, 0);
        values->SetFloat(Ids().globalOffsetY, 0);
        return;
    }
    Write(*values, *background, useBattleYOffset ? background->battleYOffsetWorld : background->mainMenuYOffsetWorld);
    // Overrides left from before would hide what has just gone into the shared material.
    if (IsShared()) spriteRenderer->ClearOverrides();
}

void ParallaxBackgroundController::SetBaseY(float y) {
    if (Material* values = Values()) values->SetFloat(Ids().baseY, y);
}

float ParallaxBackgroundController::GetBaseY() {
    Material* values = Values();
    // Reads from where the setter writes at present, and gives 0 when there is no target.
    return values ? values->GetFloat(Ids().baseY) : 0;
}

void ParallaxBackgroundController::SetTransitionOffsetX(float x) {
    if (Material* values = Values()) values->SetFloat(Ids().transitionOffsetX, x);
}

float ParallaxBackgroundController::GetTransitionOffsetX() {
    Material* values = Values();
    return values ? values->GetFloat(Ids().transitionOffsetX) : 0;
}

void ParallaxBackgroundController::SetClipRangeX(float minX, float maxX) {
    Material* values = Values();
    if (!values) return;
    values->SetFloat(Ids().clipMinX, minX);
    values->SetFloat(Ids().clipMaxX, maxX);
}

std::shared_ptr<Texture> ParallaxBackgroundController::GetSafeTexture(std::shared_ptr<Texture> texture) {
    return texture ? texture : Texture::White();
}

// Remembers the flag as it stands, so that OnFrame reacts to later changes and not to the setting
// it started with.
void ParallaxBackgroundController::OnEnabled() { _lastDontUpdateInPlayMode = dontUpdateInPlayMode; }

// From now on the shared material holds the values, and it begins with those that are seen.
void ParallaxBackgroundController::OnFrame() {
    if (dontUpdateInPlayMode == _lastDontUpdateInPlayMode) return;
    _lastDontUpdateInPlayMode = dontUpdateInPlayMode;
    // Switching the flag off copies nothing; later writes simply go into the overrides again.
    if (!dontUpdateInPlayMode || !spriteRenderer || !spriteRenderer->material) return;
    // The values must be taken before the overrides are cleared, or the picture would fall back to
    // the old material.
    spriteRenderer->material->TakeValuesOf(spriteRenderer->Overrides());
    spriteRenderer->ClearOverrides();
}
