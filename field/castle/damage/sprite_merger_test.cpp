/*
 * Bakes many sprites over several frames into one square picture and gives the target what it
 * needs to be shot apart. CombineRoutine collects the sources, bakes strip by strip, hides the
 * sources, moves the target's origin to the anchor and calls MakeDestructible. IsBaked turns true
 * only after that, or at once if there was nothing to bake.
 */
#include "field/castle/damage/sprite_merger_test.h"

#include <algorithm>
#include <cmath>

#include "core/tes_log.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/destructible/destructible_renderer.h"
#include "engine/draw/renderers.h"
#include "engine/physics/rigid_body.h"
#include "field/castle/damage/castle_desctructable.h"
#include "field/castle/damage/castle_destruction_audio_hooks.h"
#include "field/castle/damage/sprite_baking.h"
#include "field/castle/damage/tower_destructable.h"

namespace {

constexpr int leastTextureSize = 256;
constexpr int rowsPerFrame = 176;

// The lowest one counts; of several, the one on the left. The castle's picture hangs by its middle.
Vec2 FindAnchor(const std::vector<Ref<SpriteRenderer>>& sources, const Transform& space) {
    // Blocks of one row may differ a little in height through rounding. Without this margin such a
    // difference, and not the position from left to right, would choose the anchor.
    constexpr float level = 1e-4f;
    // Starting at infinity lets the first source win in any case.
    Vec2 anchor{0, std::numeric_limits<float>::infinity()};
    for (const auto& source : sources) {
        const Vec2 centre = space.ToLocal(source->Place().ToWorld(source->LocalBounds().Centre())).XY();
        const bool isLevel = std::abs(centre.y - anchor.y) <= level;
        if (isLevel ? centre.x < anchor.x : centre.y < anchor.y) anchor = centre;
    }
    return anchor;
}

template <class T>
Ref<T> GetOrAdd(SceneObject& object) {
    auto found = object.Get<T>();
    return found ? found : object.Add<T>();
}

}  // namespace

Routine SpriteMergerTest::CombineRoutine() {
    isBaked = false;
    const Ref<SceneObject> source = sourceRoot ? sourceRoot : Ref<SceneObject>(Object());
    const Ref<SceneObject> target = targetRoot ? targetRoot : Ref<SceneObject>(Object());
    co_await NextFrame();

    auto sources = source->GetAllInChildren<SpriteRenderer>();
    std::erase_if(sources, [](const auto& picture) { return !picture->GetSprite(); });
    if (sources.empty()) {
        Log::Warning("SpriteCombiner: No child SpriteRenderers found.");
        isBaked = true;  // a match must not wait for it for ever
        co_return;
    }
    SpriteBaking baking(target->transform);
    for (const auto& picture : sources) baking.Add(*picture);
    const float anchor = FindAnchor(sources, target->transform).x;
    co_await NextFrame();  // reading the pictures takes its time

    const Rect bounds = baking.Bounds();
    const float side = std::max(bounds.width, bounds.height);
    // A square that stands on the lower edge of the bounds and is centred from left to right.
    // Bounds 6 wide and 4 high give a side of 6, with 2 units left empty at the top.
    const Rect view{bounds.Centre().x - side / 2, bounds.y, side, side};

    const int pixels = std::max(fixedTextureSize, leastTextureSize);
    auto picture = std::make_shared<Image>(pixels, pixels);
    // At 1024 pixels this takes six frames: five strips of 176 rows and a last one of 144, which
    // BakeRows cuts to fit.
    for (int row = 0; row < pixels; row += rowsPerFrame) {
        baking.BakeRows(*picture, view, row, rowsPerFrame);
        co_await NextFrame();
    }
    // Hidden only now, so that the blocks stay in view while the picture is made. Frames have
    // passed since they were collected, so each may be gone; those below a DestructibleSprite are
    // left as they are.
    if (disableChildrenAfterCombine)
        for (const auto& shown : sources)
            if (shown && shown->Object() != Object() && shown->GetInParents<DestructibleSprite>() == nullptr)
                shown->Object()->SetActive(false);

    // Its origin is the middle of the anchor, where the pieces will fly away from.
    Transform& place = target->transform;
    // This has to wait until the baking is done, as the sources were measured from the old origin.
    // The frame below is shifted back by the same amount so that the picture stays in place: a
    // view from -3 with its anchor at -1 becomes a frame from -2.
    place.SetPosition({place.ToWorld({anchor, 0, 0}).x, place.Position().y, place.Position().z});
    MakeDestructible(*target, picture, {view.x - anchor, view.y, view.width, view.height},
                     {OptimizeCount, colliderCellSize, isCastle});
    isBaked = true;
}

void SpriteMergerTest::MakeDestructible(SceneObject& target, std::shared_ptr<const Image> picture, Rect frame,
                                        Pixels pixels) {
    // Kinematic, so that gravity leaves it standing until a piece is made to fall.
    if (auto body = GetOrAdd<RigidBody>(target)) body->SetType(RigidBody::Type::Kinematic);
    // This must exist before the hooks and TowerDestructable are added, because both subscribe to
    // its events when they wake. Parts that are already there are kept, so baking again only
    // replaces the picture.
    auto destructible = GetOrAdd<DestructibleSprite>(target);
    destructible->SetColliderCellSize(pixels.colliderCellSize);
    destructible->SetPicture(std::move(picture), frame, pixels.optimizeCount);
    GetOrAdd<DestructibleRenderer>(target);
    GetOrAdd<CastleDestructionAudioHooks>(target);
    if (pixels.isCastle)
        GetOrAdd<CastleDesctructable>(target);
    else
        GetOrAdd<TowerDestructable>(target);
}

void SpriteMergerTest::TearDownCombinedSprite() {
    SceneObject& target = targetRoot ? *targetRoot : *Object();
    const auto remove = [](const auto& part) {
        if (part) Destroy(Ref<Component>(part));
    };
    // The parts that work with the DestructibleSprite go before it.
    remove(target.Get<CastleDesctructable>());
    remove(target.Get<CastleDestructionAudioHooks>());
    remove(target.Get<DestructibleRenderer>());
    remove(target.Get<DestructibleSprite>());
    remove(target.Get<PolygonCollider>());
    isBaked = false;
}
