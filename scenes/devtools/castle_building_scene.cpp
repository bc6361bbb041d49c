#include "scenes/devtools/castle_building_scene.h"

#include "devtools/castle_block_painter.h"
#include "devtools/castle_building_test.h"
#include "engine/draw/camera.h"
#include "scenes/castle/castle_art.h"
#include "scenes/kit/ui.h"

namespace {

constexpr Vec2 firstBlocks[] = {{8, 0}, {9, 0}, {10, 0}, {11, 0}, {12, 0}, {8, 1}, {10, 1}, {10, 2}, {12, 1}, {13, 1}};

}  // namespace

void BuildCastleBuildingScene() {
    auto camera = SceneObject::Create("Camera")->Add<Camera>();
    camera->Object()->tag = "MainCamera";
    camera->Place().SetPosition({9.5f, 3, -10});
    camera->background = Color::Hex(0x9BD3F0);

    auto elements = SceneObject::Create("Castle pictures")->Add<CastleBuildElements>();
    AddCastleArt(*elements);
    elements->Init();

    auto castle = SceneObject::Create("Castle building test")->Add<CastleBuildingTest>();
    castle->testGridHolder = SceneObject::Create("Blocks", castle->Object());
    for (const Vec2 block : firstBlocks)
        SceneObject::Create("Block", castle->testGridHolder)->transform.SetLocalPosition(block);
    castle->holder = SceneObject::Create("Picture", castle->Object());
    auto painter = castle->Object()->Add<CastleBlockPainter>();
    painter->castle = castle;

    Ui screen = Ui::Screen("Castle building", Sheet::Tools);
    screen.Text("Tap to set a block, or to take it away;\nbelow a column, to let it grow", 40)
        .Hang(0, 0)
        .At(60, 24)
        .Size(1000, 116)
        .Align(0);
    screen.Button("Break it", Look::Danger)
        .Hang(1, 0)
        .At(-500, 24)
        .Size(360, 116)
        .OnClick(painter, &CastleBlockPainter::BreakOrMend);
    screen.Button("Next level", Look::Primary)
        .Hang(1, 0)
        .At(-60, 24)
        .Size(420, 116)
        .OnClick(painter, &CastleBlockPainter::NextLevel);
}
