#include "scenes/devtools/testing_grounds_screen.h"

#include "devtools/testing_grounds/testing_grounds_panel.h"
#include "devtools/testing_grounds/unit_balance_override.h"
#include "devtools/testing_grounds/unit_destruction_testing_grounds_harness.h"
#include "devtools/testing_grounds/unit_destruction_testing_grounds_runner.h"
#include "field/castle/castle_manager.h"
#include "player/catalogue/unit_data.h"
#include "scenes/castle/castle_rig.h"
#include "scenes/devtools/number_rows.h"

using Harness = UnitDestructionTestingGroundsHarness;
using Runner = UnitDestructionTestingGroundsRunner;

namespace {

constexpr Vec3 place{0, -400, 0};  // out of sight of the menu
constexpr float groundBelowCastle = 1.3f;
constexpr float postHeight = 2;      // units fire from above the ground, as from a castle
constexpr int cameraPriority = 501;  // above all others

Ref<Harness> AddGrounds() {
    auto grounds = SceneObject::Create("Testing grounds");
    grounds->transform.SetPosition(place);
    auto runner = grounds->Add<Runner>();
    auto harness = grounds->Add<Harness>();
    runner->harness = harness;
    runner->addEnemyCastle = [](Vec2 at) { return AddCastleRig(PlayingSide::Enemy, at); };
    harness->runner = runner;
    auto camera = SceneObject::Create("Camera", grounds);
    camera->transform.SetLocalPosition({0, 0, -10});
    camera->SetActive(false);
    harness->vcam = camera->Add<VirtualCamera>();
    harness->vcam->priority = cameraPriority;
    return harness;
}

UnitDestructionTestingGroundsParams FirstRun() {
    UnitDestructionTestingGroundsParams params;
    params.groundHeight = 12;
    params.groundYBelowLane = groundBelowCastle + params.groundHeight / 2;
    params.unitY = postHeight - groundBelowCastle;
    params.cameraOffsetX = 3.8f;  // the numbers stand to the right
    params.cameraOffsetY = 3.4f;
    return params;
}

void AddNumbers(Ui screen, Ref<TestingGroundsPanel> panel) {
    auto column = screen.Panel("Numbers").Hang(1, 0.5f).At(-16, 0).Size(500, 1050);
    panel->selectedUnitLabel = column.Text("", 42).Hang(0.5f, 1).At(0, -24).Size(450, 60);
    panel->castleLabel = column.Text("", 50).Hang(0.5f, 1).At(0, -80).Size(450, 66).Colour(Palette::Coins);
    NumberRows rows{column, 150};
    panel->unitLevel = rows.Add("Unit level");
    panel->unitLevel->onDone.Add(panel, &TestingGroundsPanel::ChangeUnitLevel);
    panel->castleTier = rows.Add("Castle level");
    panel->castleWidthChunks = rows.Add("Castle width");
    panel->castleHeightChunks = rows.Add("Castle height");
    for (const auto& field : {panel->castleTier, panel->castleWidthChunks, panel->castleHeightChunks})
        field->onDone.Add(panel, &TestingGroundsPanel::ChangeCastles);
    panel->numbers = rows.AddAll<UnitBalanceOverride>();
    for (const auto& field : panel->numbers.places) field->onDone.Add(panel, &TestingGroundsPanel::TryNumbers);
    column.Button("Usual numbers", Look::Secondary)
        .Hang(0.5f, 0)
        .At(0, 24)
        .Size(440, 80)
        .OnClick(panel, &TestingGroundsPanel::ForgetNumbers);
}

// All units there are. Who is framed gets a lane.
void AddUnitIcons(Ui screen, Ref<TestingGroundsPanel> panel) {
    constexpr float size = 92;
    constexpr int inRow = 16;
    auto strip = screen.Panel("UnitIconScroll", Look::Inset).Hang(0, 1).At(16, -16).Size(inRow * size + 24, 208);
    int index = 0;
    for (const auto& unit : UnitData::All()) {
        const Vec2 at{12 + size * float(index % inRow), -12 - size * float(index / inRow)};
        auto tile = strip.Box(unit->cardID.c_str()).Hang(0, 1).At(at.x, at.y).Size(size, size);
        auto outline = tile.Panel("Outline", Look::Primary).Fill(2, 2, 2, 2).Untouchable();
        panel->unitIconOutlines[unit->cardID] = outline.Object();
        auto icon = tile.Picture("ui/white").Fill(10, 10, 10, 10);
        icon->SetSprite(unit->unitIcon);
        icon.Add<::Button>()->onClick.Add(panel, [panel, id = unit->cardID] { panel->ToggleUnit(id); });
        ++index;
    }
}

void AddControls(Ui screen, Ref<Harness> harness) {
    float x = 16;
    const auto add = [&](const char* words, Look look, float width, void (Harness::*action)()) {
        const float left = std::exchange(x, x + width + 12);
        return screen.Button(words, look).Hang(0, 0).At(left, 16).Size(width, 104).OnClick(harness, action);
    };
    add("Prev Unit", Look::Secondary, 250, &Harness::Prev);
    add("Next Unit", Look::Secondary, 250, &Harness::Next);
    add("Fire", Look::Primary, 220, &Harness::Fire);
    add("REGENERATE", Look::Secondary, 330, &Harness::Regenerate);
    add("REFRESH", Look::Secondary, 260, &Harness::RefreshSelected);
    add("Leave", Look::Danger, 220, &Harness::Leave).LeadsOut();
}

}  // namespace

Ref<TestingGroundsPanel> AddTestingGrounds() {
    auto screen = Ui::Screen("[UnitDestructionTestingGrounds_UI]", Sheet::Tools);
    auto panel = screen.Add<TestingGroundsPanel>();
    panel->harness = AddGrounds();
    panel->firstRun = FirstRun();
    AddUnitIcons(screen, panel);
    AddNumbers(screen, panel);
    AddControls(screen, panel->harness);
    screen.Object()->SetActive(false);
    return panel;
}
