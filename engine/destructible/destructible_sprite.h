#pragma once
#include <functional>
#include <memory>
#include <set>
#include <utility>
#include <vector>

#include "engine/destructible/alpha_mask.h"
#include "engine/destructible/mask_parts.h"
#include "engine/destructible/stamp.h"
#include "engine/math/rect.h"
#include "engine/object/component.h"
#include "engine/physics/polygon_collider.h"

// A picture that can be shot to pieces. The solid pixels that are left are its health and
// its collider.
//
// When a cut separates it, the largest part stays what it was, and every other becomes an
// object of its own: a copy with all components, in the same place and of the same picture.
// Cuts ordered by those who are just told of a change wait until all have been told.
class DestructibleSprite : public Component, public OutlineSource {
public:
    using Picture = std::shared_ptr<const Image>;
    using Mode = Stamp::Mode;
    using Pieces = std::vector<Ref<DestructibleSprite>>;

    DestructibleSprite() = default;
    DestructibleSprite(const DestructibleSprite& original);

    bool splits = true;
    int feather = 3;  // how wide a soft edge a piece takes along
    // The outline is traced in square cells, so many pixels of the mask wide; a cut renews
    // those that it touches. 0 is for no collider.
    void SetColliderCellSize(int size);

    // Makes the picture whole and new. The frame is the place it fills, in the space of the
    // object. Each halving makes the mask four times smaller, and the picture stays as it is.
    void SetPicture(Picture newPicture, Rect newFrame, int halvings = 3);

    int SolidCount() const { return mask.SolidCount(); }
    int WholeSolidCount() const { return whole ? whole->SolidCount() : 0; }

    // Cuts a shape out or heals what was there, at a place in the world.
    void Press(std::shared_ptr<const Image> shape, Vec2 centre, Vec2 size, float angle = 0, Mode mode = Mode::Cut,
               float strength = 1);
    // Breaks into that many cells, which fly apart. The same seed gives the same cells.
    void Shatter(int cells, uint32_t seed);

    // All pieces and colliders are up to date by then. The rectangle is in pixels of the mask.
    Event<PixelRect> changed;
    // The object itself comes first, then the new pieces.
    Event<const Pieces&> split;
    // For all sprites: the indices of pixels that were lost or healed.
    static Event<Ref<DestructibleSprite>, const std::vector<int>&> pixelsTurned;

    // For whoever draws it. The opacity of the picture is that of the mask, with its contrast
    // multiplied by the mask's sharpness.
    const Picture& Colors() const { return picture; }
    Rect Frame() const { return frame; }
    const AlphaMask& Mask() const { return mask; }
    // What has changed since this was last asked.
    PixelRect TakeUndrawn() { return std::exchange(undrawn, {}); }

    void RefreshOutlines() override;

private:
    void Do(std::function<void()> change);
    void PressNow(const Stamp& stamp);
    void ShatterNow(int cells, uint32_t seed);
    Pieces TakeApart(const MaskParts& parts, PixelRect& area);
    Ref<DestructibleSprite> CopyWith(const AlphaMask& piece);
    void Refresh(PixelRect area);
    void MarkCollider(PixelRect area);
    Vec2 PixelSize() const;
    Vec2 ToPixels(Vec2 worldPoint) const;

    Picture picture;
    Rect frame;
    AlphaMask mask;
    std::shared_ptr<const AlphaMask> whole;
    PixelRect undrawn;
    const AlphaMask* maskOfCopy = nullptr;  // while a piece is being split off
    int cellSize = 32;
    std::set<int> staleCells;  // whose outline is not traced yet
};
