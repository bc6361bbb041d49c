#include "engine/destructible/destructible_sprite.h"

#include <cmath>
#include <deque>

#include "engine/base/log.h"
#include "engine/destructible/polygon_tracer.h"
#include "engine/math/angle.h"

namespace {

// Smaller pieces are dust: they vanish.
constexpr int LeastPiece = 4;

PixelRect All(const AlphaMask& mask) { return {0, 0, mask.Width(), mask.Height()}; }

struct Change {
    Ref<DestructibleSprite> sprite;
    std::function<void()> call;
};
std::deque<Change> waiting;
bool isChanging = false;

}  // namespace

Event<Ref<DestructibleSprite>, const std::vector<int>&> DestructibleSprite::pixelsTurned;

DestructibleSprite::DestructibleSprite(const DestructibleSprite& original)
    : Component(original),
      splits(original.splits),
      feather(original.feather),
      picture(original.picture),
      frame(original.frame),
      mask(original.maskOfCopy ? *original.maskOfCopy : original.mask),
      whole(original.whole),
      undrawn(All(mask)),
      cellSize(original.cellSize) {
    MarkCollider(undrawn);
}

void DestructibleSprite::SetColliderCellSize(int size) {
    if (Ref<PolygonCollider> collider = Get<PolygonCollider>()) collider->Clear();
    cellSize = size;
    staleCells.clear();
    if (picture) Refresh(All(mask));
}

void DestructibleSprite::SetPicture(Picture newPicture, Rect newFrame, int halvings) {
    picture = std::move(newPicture);
    frame = newFrame;
    AlphaMask fresh(*picture);
    while (halvings-- > 0) fresh.Halve();
    whole = std::make_shared<AlphaMask>(fresh);
    mask = std::move(fresh);
    Refresh(All(mask));
}

void DestructibleSprite::Press(std::shared_ptr<const Image> shape, Vec2 centre, Vec2 size, float angle, Mode mode,
                               float strength) {
    if (!picture || !shape) return;
    Do([=, this] {
        Vec2 right = Vec2{std::cos(ToRadians(angle)), std::sin(ToRadians(angle))};
        Vec2 middle = ToPixels(centre);
        PressNow({shape.get(), middle, ToPixels(centre + right * size.x) - middle,
                  ToPixels(centre + right.Left() * size.y) - middle, strength, mode});
    });
}

void DestructibleSprite::Shatter(int cells, uint32_t seed) {
    Do([=, this] { ShatterNow(cells, seed); });
}

// One change after the other, also when the first leads to the next.
void DestructibleSprite::Do(std::function<void()> change) {
    waiting.push_back({this, std::move(change)});
    if (isChanging) return;
    isChanging = true;
    while (!waiting.empty()) {
        Change next = std::move(waiting.front());
        waiting.pop_front();
        if (next.sprite) Log::Guard("Destructible sprite", next.call);
    }
    isChanging = false;
}

void DestructibleSprite::PressNow(const Stamp& stamp) {
    std::vector<int> turned;
    bool isHeard = !pixelsTurned.IsEmpty();
    PixelRect area = stamp.Press(mask, *whole, isHeard ? &turned : nullptr);
    if (area.IsEmpty()) return;
    Pieces pieces;
    if (splits && stamp.mode == Mode::Cut) pieces = TakeApart(MaskParts::Islands(mask), area);
    Refresh(area);
    if (!turned.empty()) pixelsTurned(this, turned);
    if (!pieces.empty()) split(pieces);
    changed(area);
}

void DestructibleSprite::ShatterNow(int cells, uint32_t seed) {
    PixelRect area;
    Pieces pieces = TakeApart(MaskParts::Shards(mask, cells, seed), area);
    if (area.IsEmpty()) return;
    Refresh(area);
    if (!pieces.empty()) split(pieces);
    changed(area);
}

// Keeps the largest part and makes objects of the others. The area grows by what goes.
DestructibleSprite::Pieces DestructibleSprite::TakeApart(const MaskParts& parts, PixelRect& area) {
    if (parts.All().size() < 2) return {};
    Pieces pieces;
    for (int i = 0; i < int(parts.All().size()); ++i) {
        const MaskParts::Part& part = parts.All()[size_t(i)];
        if (i == parts.Largest()) continue;
        area = area.Joined(part.bounds.Grown(std::max(feather, 1)).Within(mask.Width(), mask.Height()));
        if (part.solidCount >= LeastPiece) pieces.push_back(CopyWith(parts.Extract(i, feather)));
    }
    mask = parts.Extract(parts.Largest(), feather);
    undrawn = All(mask);
    if (!pieces.empty()) pieces.insert(pieces.begin(), this);
    return pieces;
}

Ref<DestructibleSprite> DestructibleSprite::CopyWith(const AlphaMask& piece) {
    struct Loan {
        const AlphaMask*& place;
        ~Loan() { place = nullptr; }
    } loan{maskOfCopy};
    maskOfCopy = &piece;
    return Instantiate(Ref<DestructibleSprite>(this), Object()->Parent());
}

void DestructibleSprite::Refresh(PixelRect area) {
    undrawn = undrawn.Joined(area);
    if (cellSize <= 0) return;
    MarkCollider(area);
    Ref<PolygonCollider> collider = Get<PolygonCollider>();
    if (!collider) collider = Object()->Add<PolygonCollider>();
    collider->SetSource(this);
    Place().ReportMoves(true);
}

void DestructibleSprite::MarkCollider(PixelRect area) {
    if (cellSize <= 0) return;
    for (int cell : PolygonTracer(mask, cellSize).CellsTouchedBy(area)) staleCells.insert(cell);
}

// Fifty flames may eat at a castle in one frame: its outline is traced when somebody looks.
void DestructibleSprite::RefreshOutlines() {
    if (staleCells.empty()) return;
    Ref<PolygonCollider> collider = Get<PolygonCollider>();
    PolygonTracer tracer(mask, cellSize);
    Vec2 pixel = PixelSize();
    for (int cell : std::exchange(staleCells, {})) {
        std::vector<PolygonTracer::Polygon> polygons = tracer.Trace(cell);
        for (auto& polygon : polygons)
            for (Vec2& corner : polygon) corner = frame.Min() + corner * pixel;
        collider->SetOutlines(std::move(polygons), size_t(cell));
    }
}

// In the space of the object. The last row and column of a mask may reach beyond the picture.
Vec2 DestructibleSprite::PixelSize() const {
    return frame.Size() * float(mask.Sharpness()) / Vec2(float(picture->width), float(picture->height));
}

Vec2 DestructibleSprite::ToPixels(Vec2 worldPoint) const {
    return (Place().ToLocal(worldPoint).XY() - frame.Min()) / PixelSize();
}
