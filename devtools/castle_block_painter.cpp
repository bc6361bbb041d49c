#include "devtools/castle_block_painter.h"

#include <utility>

#include "devtools/castle_building_test.h"
#include "devtools/scripts/test_destruction_pa.h"
#include "engine/draw/camera.h"
#include "engine/input/input.h"
#include "engine/math/numbers.h"
#include "engine/ui/pointer.h"
#include "field/castle/castle_grid.h"
#include "field/castle/castle_manager.h"
#include "field/castle/damage/castle_initer.h"
#include "player/catalogue/projectile_data.h"

void CastleBlockPainter::Toggle(int x, int y) {
    const auto blocks = castle->testGridHolder;
    Ref<SceneObject> there;
    for (int i = 0; i < blocks->ChildCount(); ++i) {
        const Vec3 place = blocks->Child(i)->transform.LocalPosition();
        if (RoundToInt(place.x) == x && RoundToInt(place.y) == y) there = blocks->Child(i);
    }
    if (there) {
        there->SetParent(nullptr);  // at once, before its end
        Destroy(there);
    } else {
        SceneObject::Create("Block", blocks)->transform.SetLocalPosition({float(x), float(y)});
    }
    castle->Rebuild();
}

void CastleBlockPainter::Raise(int column) {
    CastleGrid blocks;
    for (int x = 0; x < CastleGrid::size; ++x)
        for (int y = 0; y < CastleGrid::size; ++y)
            if (castle->grid[size_t(y)][size_t(x)] > 0) blocks.Set({x, y}, 1);
    const Vec2 next = blocks.CheckIfCanAddAt(column);
    if (next != Vec2()) Toggle(RoundToInt(next.x), RoundToInt(next.y));
}

void CastleBlockPainter::NextLevel() {
    castle->level = castle->level % CastleBuildElements::Levels() + 1;
    castle->Rebuild();
}

void CastleBlockPainter::BreakOrMend() {
    castle->holder->SetActive(bool(ruin));
    if (ruin) return Destroy(std::exchange(ruin, nullptr));
    ruin = SceneObject::Create("Ruin", castle->Object());
    ruin->Add<CastleManager>()->bottomPoint = ruin;  // what reaches down to it stands
    auto walls = Instantiate(castle->holder, ruin);
    walls->SetActive(true);
    walls->Add<CastleIniter>()->Combine();
    auto holes = walls->Add<TestDestructionPA>();
    holes->distance = 1;
    holes->projectileData = ProjectileData::Find("Cannonball");
}

void CastleBlockPainter::OnFrame() {
    if (!Input::IsPressed() || ruin || Pointer::TopmostAt(Input::Pointer())) return;
    const Vec2 at = castle->holder->transform.ToLocal(Camera::Main()->ScreenToWorld(Input::Pointer())).XY();
    const int x = RoundToInt(at.x), y = RoundToInt(at.y);
    if (y == -1) return Raise(x);
    // What lies farther out would not be drawn.
    if (x >= 2 && x <= 17 && y >= 0 && y <= 17) Toggle(x, y);
}
