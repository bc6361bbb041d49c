/*
 * Bakes the child sprites into one image in the space of this object and hands it to
 * SpriteMergerTest::MakeDestructible. Combine does it all in one call: it takes the density from
 * the first sprite, lowers it if the picture would be too large, bakes every row and only then
 * hides the children.
 */
#include "field/castle/damage/castle_initer.h"

#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/draw/renderers.h"
#include "field/castle/damage/sprite_baking.h"
#include "field/castle/damage/sprite_merger_test.h"

void CastleIniter::Combine() {
    auto sources = Object()->GetAllInChildren<SpriteRenderer>();
    // Its own object is left out, since hiding the sources would otherwise switch it off as well.
    std::erase_if(sources, [&](const auto& source) { return source->Object() == Object() || !source->GetSprite(); });
    if (sources.empty()) return Log::Warning("SpriteCombiner: No child SpriteRenderers found – nothing to combine.");

    SpriteBaking baking(Place());
    for (const auto& source : sources) baking.Add(*source);
    const Rect bounds = baking.Bounds();
    const float wanted = sources.front()->GetSprite()->pixelsPerUnit;
    const float most = std::max(bounds.width, bounds.height) * wanted;
    if (most > float(MaxTextureSize) && !ShrinkToFit)
        return Log::Error(Format("SpriteCombiner: Needed texture {0}×{1} exceeds the MaxTextureSize of {2}. Aborting.",
                                 std::ceil(bounds.width * wanted), std::ceil(bounds.height * wanted), MaxTextureSize));
    // The scale never goes above 1. Bounds of 32 by 16 units at 256 pixels per unit want 8192
    // pixels; with a limit of 4096 the scale is 0.5 and the picture 4096 by 2048.
    const float shrunk = std::min(1.f, float(MaxTextureSize) / most), density = wanted * shrunk;
    auto picture =
        std::make_shared<Image>(int(std::ceil(bounds.width * density)), int(std::ceil(bounds.height * density)));
    baking.BakeRows(*picture, bounds, 0, picture->height);
    if (DisableChildren)
        for (const auto& source : sources) source->Object()->SetActive(false);
    Log::Info(Format("SpriteCombiner: Combined {0} sprites into {1}×{2} texture (scale {3:0.###}).", sources.size(),
                     picture->width, picture->height, shrunk));
    SpriteMergerTest::MakeDestructible(*Object(), picture, bounds, {.optimizeCount = OptimizeCount});
}
