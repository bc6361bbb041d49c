/*
 * Bakes the child sprites into a single sprite on the renderer of this object, then lets its
 * material follow the castle's health. Combine makes the picture, the anchors for explosions and
 * the material; UnloadCombined removes the picture and the anchors and shows the children again.
 * SetHealthFactor only sets targets, and OnFrame moves the shown values towards them by at most 1
 * per second.
 */
#include "field/castle/damage/combine_child_sprite_renderers.h"

#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/draw/material.h"
#include "engine/draw/renderers.h"
#include "engine/math/numbers.h"
#include "field/castle/castle_maker.h"
#include "field/castle/damage/sprite_baking.h"
#include "field/castle/drive/castle_movement.h"

namespace {

constexpr float anchorDepth = 0.15f;
constexpr float cracksPerBlock = 3;

float RemapClamped(float value, float fromLow, float fromHigh, float toLow, float toHigh) {
    return Remap(std::clamp(value, fromLow, fromHigh), fromLow, fromHigh, toLow, toHigh);
}

}  // namespace

void CombineChildSpriteRenderers::OnStarted() { castleMovement = GetInParents<CastleMovement>(); }

void CombineChildSpriteRenderers::Combine() {
    parentRenderer = Get<SpriteRenderer>();
    auto sources = Object()->GetAllInChildren<SpriteRenderer>();
    // The renderer that will show the result must not be a source: it would be baked into its own
    // picture and then hidden with the children.
    std::erase_if(sources, [&](const auto& source) { return source == parentRenderer || !source->GetSprite(); });
    if (sources.empty()) return Log::Warning("SpriteCombiner: No child SpriteRenderers found – nothing to combine.");

    childrenCache = sources;
    SpriteBaking baking(Place());
    for (const auto& source : sources) {
        baking.Add(*source);
        explosionPositions.push_back(SceneObject::Create("Explosion", Object()));
        explosionPositions.back()->transform.SetLocalPosition(source->Place().LocalPosition() -
                                                              Vec3{0, anchorDepth, 0});
    }

    const Rect bounds = baking.Bounds();
    const float most = std::max(bounds.width, bounds.height) * float(chunkSizePixels);
    if (most > float(MaxTextureSize) && !ShrinkToFit)
        return Log::Error(Format("SpriteCombiner: Needed texture {0}×{1} exceeds the MaxTextureSize of {2}. Aborting.",
                                 bounds.width * float(chunkSizePixels), bounds.height * float(chunkSizePixels),
                                 MaxTextureSize));
    const float density = float(chunkSizePixels) * std::min(1.f, float(MaxTextureSize) / most);
    Image picture(int(std::ceil(bounds.width * density)), int(std::ceil(bounds.height * density)));
    baking.BakeRows(picture, bounds, 0, picture.height);

    auto sprite = std::make_shared<Sprite>(*Sprite::Of(std::make_shared<Texture>(picture), density));
    // The pivot is the place of this object's origin within the picture, as a share of its size,
    // so that the baked picture lies exactly over the blocks. Bounds from -2 to 6 in x give 2 / 8
    // = 0.25.
    sprite->pivot = Vec2{} - bounds.Min() / bounds.Size();
    CombinedSprite = sprite;
    parentRenderer->SetSprite(sprite);
    parentRenderer->order = sources.front()->order;
    if (customMaterial) {
        // A copy of its own, because OnFrame writes the state of this one castle into it; in a
        // shared material the cracks would show on everything that uses it.
        parentRenderer->material = std::make_shared<Material>(*customMaterial);
        const float blocks = castleMaker ? float(castleMaker->wideAmount) : 1;
        parentRenderer->material->SetVector("_Destroy_Tiling", {cracksPerBlock * blocks, cracksPerBlock, 0, 0});
        parentRenderer->material->SetFloat("_Factor", 0);
        parentRenderer->material->SetFloat("_Darken", 1);
    }
    if (DisableChildren)
        for (const auto& source : sources) source->Object()->SetActive(false);
}

void CombineChildSpriteRenderers::UnloadCombined() {
    if (parentRenderer) parentRenderer->SetSprite(nullptr);
    CombinedSprite = nullptr;
    for (const auto& anchor : explosionPositions)
        if (anchor) Destroy(anchor);
    explosionPositions.clear();
    // The sources are remembered since Combine for this. Some may have been destroyed in the
    // meantime, hence the check.
    for (const auto& source : childrenCache)
        if (source) source->Object()->SetActive(true);
    childrenCache.clear();
}

void CombineChildSpriteRenderers::SetHealthFactor(float factor) {
    // The call that brings the share to 0 still sets the targets and the wheels; after that dead
    // turns every later call away, so a higher share no longer mends the base.
    if (dead) return;
    const float lost = std::abs(factor - 1);
    dead = lost >= 1;
    // Cracks grow once more than 0.3 is lost, and darkening begins only past 0.75. A loss of 0.65
    // is halfway from 0.3 to 1 and gives a crack target of 0.35, while the darkness target stays
    // at 1, which is undarkened.
    targetFactorInc = RemapClamped(lost, 0.3f, 1, 0.1f, 0.6f);
    targetDarknessInc = RemapClamped(lost, 0.75f, 1, 1, 0.5f);
    if (castleMovement) castleMovement->DamageWheel(WheelDamage(lost));
}

// They smoke for long before they burn.
float CombineChildSpriteRenderers::WheelDamage(float lostHealth) {
    // From 0.6 to 0.8 lost the damage climbs to 0.15 and rests there up to 0.9. Just above that it
    // leaps to about 0.75 and reaches 1 at total loss: 0.7 gives 0.075, but 0.95 gives 0.875.
    if (lostHealth > 0.9f) return RemapClamped(lostHealth, 0.6f, 1, 0, 1);
    return RemapClamped(lostHealth, 0.6f, 0.8f, 0, 0.15f);
}

void CombineChildSpriteRenderers::OnFrame() {
    if (!CombinedSprite || !parentRenderer || !parentRenderer->material) return;
    factorInc = MoveTowards(factorInc, targetFactorInc, Time::Delta());
    darknessInc = MoveTowards(darknessInc, targetDarknessInc, Time::Delta());
    parentRenderer->material->SetFloat("_Factor", factorInc);
    parentRenderer->material->SetFloat("_Darken", darknessInc);
}
