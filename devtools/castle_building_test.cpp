#include "devtools/castle_building_test.h"

#include "engine/base/format.h"
#include "engine/draw/renderers.h"
#include "engine/math/numbers.h"

using enum WallType;
using enum AttachDirection;
using Elements = CastleBuildElements;

namespace {

// A castle keeps away from the rim of the grid, so that each block has neighbours to ask.
constexpr int firstColumn = 2, lastColumn = 17, lastRow = 17;

std::string NameOf(const char* kind, int x, int y) { return Format("{0}{1}, {2}", kind, x, y); }

}  // namespace

void CastleBuildingTest::OnStarted() {
    Rebuild();
    testGridHolder->SetActive(false);
}

void CastleBuildingTest::Rebuild() {
    ReadGrid();
    MarkRoofs();
    BuildCastle();
}

void CastleBuildingTest::ReadGrid() {
    grid = {};
    width = 0;
    for (int i = 0; i < testGridHolder->ChildCount(); ++i) {
        const Vec3 place = testGridHolder->Child(i)->transform.LocalPosition();
        const int x = RoundToInt(place.x), y = RoundToInt(place.y);
        if (x < 0 || x >= size || y < 0 || y >= size) continue;
        if (y == 0 && IsEmpty(y, x)) ++width;
        grid[size_t(y)][size_t(x)] = level;
    }
}

void CastleBuildingTest::MarkRoofs() {
    for (int x = firstColumn; x <= lastColumn; ++x)
        for (int y = 1; y <= lastRow; ++y)
            if (IsEmpty(y, x) && IsBlock(y - 1, x)) grid[size_t(y)][size_t(x)] = -1;
}

WallType CastleBuildingTest::GetWallType(int x) const {
    if (!IsBlock(0, x)) return IsBlock(1, x) ? wall : none;
    if (width == 2) return x == 10 ? tower : wall;
    if (IsEmpty(0, x - 1) || IsEmpty(0, x + 1)) return tower;
    if (width != 5) return wall;
    int begin = 0, end = 0;
    for (int column = firstColumn; column <= lastColumn; ++column) {
        if (!IsBlock(0, column)) continue;
        if (IsEmpty(0, column - 1)) begin = column;
        if (IsEmpty(0, column + 1)) end = column;
    }
    return x == (begin + end) / 2 ? tower : wall;
}

std::vector<AttachDirection> CastleBuildingTest::GetAttachDirections(int y, int x, bool ignoreSideToppers) const {
    const auto joins = [&](int column) { return ignoreSideToppers ? IsBlock(y, column) : !IsEmpty(y, column); };
    std::vector<AttachDirection> directions;
    if (joins(x + 1)) directions.push_back(right);
    if (joins(x - 1)) directions.push_back(left);
    if (!IsEmpty(y + 1, x)) directions.push_back(up);
    if (y == 0 || !IsEmpty(y - 1, x)) directions.push_back(down);
    return directions;
}

Ref<SceneObject> CastleBuildingTest::Add(const std::string& name, Vec2 place, const Picture& picture, int order) {
    auto part = SceneObject::Create(name, holder);
    part->transform.SetLocalPosition(place);
    auto renderer = part->Add<SpriteRenderer>();
    renderer->SetSprite(picture);
    renderer->order = order;
    return part;
}

void CastleBuildingTest::BuildCastle() {
    for (int i = holder->ChildCount(); i-- > 0;) Destroy(Ref<SceneObject>(holder->Child(i)));
    bounds.clear();
    for (int x = firstColumn; x <= lastColumn; ++x)
        for (int y = 0; y <= lastRow; ++y) {
            if (IsRoof(y, x)) BuildRoof(x, y);
            if (!IsBlock(y, x)) continue;
            BuildBlock(x, y);
            BuildBounds(x, y);
        }
}

void CastleBuildingTest::BuildRoof(int x, int y) {
    const auto art = Elements::Instance();
    const int below = grid[size_t(y - 1)][size_t(x)], index = below - 1;
    const Vec2 place{float(x), float(y)};
    if (GetWallType(x) == tower) {
        Add(NameOf("", x, y), place + Vec2(0, below == 3 ? 0.38f : 0.44f), Elements::At(art->roofs, index), 1);
        Add(NameOf("", x, y), place - Vec2(0, 0.28f), Elements::At(art->specialToppers, index), 2);
    } else {
        Add(NameOf("", x, y), place, art->GetSpriteElement(GetAttachDirections(y, x, false), topper, index));
    }
}

void CastleBuildingTest::BuildBlock(int x, int y) {
    const auto art = Elements::Instance();
    const int index = grid[size_t(y)][size_t(x)] - 1;
    const WallType type = GetWallType(x);
    const Vec2 place{float(x), float(y)};
    if (type == tower) {
        Add(NameOf("", x, y), place, Elements::At(art->towers, index));
        if (IsRoof(y + 1, x))
            Add(NameOf("WINDOW: ", x, y), place, Elements::At(art->window, index), 1);
        else
            Add(NameOf("Special: ", x, y), place + Vec2(0, 0.5f), Elements::At(art->specialToppers, index), 1);
        return;
    }
    Add(NameOf("", x, y), place, art->GetSpriteElement(GetAttachDirections(y, x, true), type, index));
    if (!IsEmpty(0, x) || !IsRoof(y + 1, x)) return;
    auto window = Add(NameOf("WINDOW: ", x, y), place + Vec2(0, 0.12f), Elements::At(art->smallWindow, index), 1);
    window->transform.SetLocalScale({0.29f, 0.29f, 1});
}

// Marks the corners of what lies at the rim: on the ground, below a roof, or over nothing.
void CastleBuildingTest::BuildBounds(int x, int y) {
    const bool isOverNothing = IsEmpty(y <= 1 ? 0 : 1, x);
    if (y != 0 && !IsRoof(y + 1, x) && !isOverNothing) return;
    for (const Vec2 corner : {Vec2{-0.6f, 1}, {0.6f, 1}, {-0.6f, -0.5f}, {0.6f, -0.5f}}) {
        bounds.push_back(SceneObject::Create(NameOf("BOUND: ", x, y), holder));
        bounds.back()->transform.SetLocalPosition(Vec2{float(x), float(y)} + corner);
    }
}
