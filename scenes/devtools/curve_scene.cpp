#include "scenes/devtools/curve_scene.h"

#include "devtools/curve_tweaker_don_use.h"
#include "engine/draw/camera.h"
#include "scenes/devtools/number_rows.h"
#include "scenes/kit/stage.h"

namespace {

Ref<SplineShape> AddShape(const char* name, int order) {
    auto shape = SceneObject::Create(name)->Add<SplineShape>();
    shape->order = order;
    shape->profile.earth = Color::Clear();
    return shape;
}

// Flags stand where the castles would, and gifts where the power-ups would.
Ref<MapData> AddPlaces() {
    auto places = SceneObject::Create("Places")->Add<MapData>();
    const auto add = [&](const char* name, const char* picture) {
        auto place = SceneObject::Create(name, places->Object());
        AddSprite(picture, place, {0, 0.75f}, 1.5f, 10);
        return place;
    };
    places->castleSpawnPoints = {add("Player's castle", "icons/castle"), add("Enemy's castle", "icons/flag")};
    places->powerUpPoints = {add("Power-up", "icons/gift"), add("High power-up", "icons/gift")};
    return places;
}

Ref<CurveTweakerDonUSE> AddCurve() {
    auto line = AddShape("Surface", 2), earth = AddShape("Earth", 1);
    line->profile.bands = {{0, 0.5f, Color::Hex(0x5FB84A)}};
    earth->profile.earth = Color::Hex(0x8A5A3C);
    line->Object()->SetActive(false);
    auto curve = line->Object()->Add<CurveTweakerDonUSE>();
    curve->groundController = earth;
    curve->mapData = AddPlaces();
    line->Object()->SetActive(true);
    return curve;
}

}  // namespace

void BuildCurveScene() {
    auto camera = SceneObject::Create("Camera")->Add<Camera>();
    camera->Object()->tag = "MainCamera";
    camera->Place().SetPosition({5, 0, -10});  // the numbers stand to the right
    camera->size = 11;
    camera->background = Color::Hex(0x9BD3F0);

    Ui screen = Ui::Screen("Curve", Sheet::Tools);
    auto column = screen.Panel("Numbers").Hang(1, 0.5f).At(-16, 0).Size(500, 1040);
    auto panel = column.Add<CurvePanel>();
    panel->curve = AddCurve();
    panel->distance = column.Text("", 34).Hang(0.5f, 1).At(0, -24).Size(440, 50).Shrink(20);
    NumberRows rows{column, 84};
    for (const auto& number : CurvePanel::numbers) panel->fields.push_back(rows.Add(number.words));
    float y = 24;
    const auto add = [&](const char* words, Look look, void (CurvePanel::*action)()) {
        column.Button(words, look).Hang(0.5f, 0).At(0, y).Size(440, 94).OnClick(panel, action);
        y += 104;
    };
    add("Other places", Look::Secondary, &CurvePanel::ChoosePlaces);
    add("Smooth", Look::Secondary, &CurvePanel::Smooth);
    add("Stretch", Look::Secondary, &CurvePanel::Stretch);
    add("Build", Look::Primary, &CurvePanel::Build);
}
