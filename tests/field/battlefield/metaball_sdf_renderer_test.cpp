#include "field/battlefield/metaball_sdf_renderer.h"

#include "tests/engine/draw/drawing.h"

namespace {

const Color green = Color::Hex(0x00FF00), red = Color::Hex(0xFF0000), blue = Color::Hex(0x0000FF);

// A single drop with a radius of 4 units. Eight times as large as it was painted, 32 pixels of its look are one unit.
class Goo : public Pictures {
protected:
    Goo() {
        goo->Place().SetLocalScale({8, 8, 1});
        goo->uniformRadius = 0.5f;
        goo->pointsParent = SceneObject::Create("Points");
        SceneObject::Create("Drop", goo->pointsParent);
    }
    static GooLook Plain() {
        GooLook look;
        look.fillColor = green;
        look.outlineColor = look.rimShadowColor = look.fillShadeColor = red;
        look.gradientInnerPx = look.outlinePx = look.rimShadowOpacity = look.fillShadeOpacity = 0;
        look.gradientOuterPx = 1;
        return look;
    }

    Ref<MetaballSDFRenderer> goo = SceneObject::Create("Goo")->Add<MetaballSDFRenderer>();
};

TEST_F(Goo, LooksAsItIsTold) {
    Image halves(8, 1, {255, 0, 0});
    std::fill(halves.pixels.begin() + 4, halves.pixels.end(), Color32(blue));
    const auto redAndBlue = std::make_shared<Texture>(halves, Texture::Edges::Repeat);

    using Look = std::function<void(GooLook&)>;
    const Look rimmed = [](GooLook& look) { look.outlinePx = 32; };
    const Look shadowed = [](GooLook& look) { look.rimShadowOpacity = 1, look.rimShadowInsidePx = 32; };
    const Look shaded = [](GooLook& look) {
        look.fillShadeOpacity = 1, look.fillShadeDirUV = {1, 0}, look.fillShadeHeightPx = 96;
        look.fillShadeFeatherPx = 1;
    };
    const Look covered = [&](GooLook& look) {
        look.fillColor = Color::White(), look.fillTexture = redAndBlue, look.fillMapMode = GooLook::FillMapMode::MeshUV;
    };
    const Look tiled = [&](GooLook& look) {
        covered(look), look.fillMapMode = GooLook::FillMapMode::WorldXY, look.fillWorldTileSize = {4, 4};
    };
    const struct {
        const char* what;
        Look look;
        Vec2 place;
        Color seen;
    } cases[] = {
        {"plain", [](GooLook&) {}, {0, -3.5f}, green},
        {"its outline lies around it", rimmed, {0, -4.5f}, red},
        {"and not within", rimmed, {0, -3.5f}, green},
        {"a shadow at the lower rim", shadowed, {0, -3.5f}, red},
        {"none at the upper one", shadowed, {0, 3.5f}, green},
        {"a shade from the left", shaded, {-1.5f, 0}, red},
        {"ends after 3 units", shaded, {-0.5f, 0}, green},
        {"a texture over all", covered, {2, 0}, blue},
        {"twice",
         [&](GooLook& look) {
             covered(look), look.fillTexTiling = {2, 1};
         },
         {1, 0},
         red},
        {"tiles in the world", tiled, {1, 0}, red},
        {"moved",
         [&](GooLook& look) {
             tiled(look), look.fillWorldOffset = {2, 0};
         },
         {1, 0},
         blue},
        {"turned upwards", [&](GooLook& look) { tiled(look), look.fillWorldRotationDeg = 90; }, {-1, 3}, blue},
    };
    for (const auto& c : cases) {
        GooLook& look = *goo;
        look = Plain();
        c.look(look);
        goo->Generate();
        EXPECT_EQ(Seen(Take(), c.place), Color32(c.seen)) << c.what;
    }
}

TEST_F(Goo, LiesBeforeOrBehindAPicture) {
    auto wall = AddSquare(blue, {}, 2);
    wall->order = 10;
    goo->relativeTo = wall;
    goo->relativeOrderOffset = -3;
    for (bool isAbove : {true, false}) {
        goo->placeAboveTarget = isAbove;
        goo->Generate();
        EXPECT_EQ(Seen(Take(), {0.5f, 0.5f}) == Color32(blue), !isAbove);
    }
}

}  // namespace
