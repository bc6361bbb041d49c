#include "engine/ui/layout.h"

#include "tests/engine/object/world.h"

namespace {

class Layouts : public WorldTest {
protected:
    static Ref<UiRect> Element(const char* name, Ref<UiRect> parent, Vec2 size) {
        auto rect = SceneObject::Create(name, parent ? parent->Object() : nullptr)->Add<UiRect>();
        rect->SetSize(size);
        return rect;
    }
    // The corner nearest to the parent's upper left one, counted from there.
    static Vec2 UpperLeft(Ref<UiRect> child, Ref<UiRect> parent) {
        Vec3 corner = child->WorldCorners()[1] - parent->WorldCorners()[1];
        return {corner.x, -corner.y};
    }
    Ref<UiRect> root = Element("root", nullptr, {1000, 500});
};

TEST_F(Layouts, RectanglesHangOnTheirAnchors) {
    auto corner = Element("corner", root, {100, 50});
    corner->SetAnchors({1, 1}, {1, 1});
    corner->SetPivot({1, 1});
    corner->SetAnchoredPosition({-10, -20});
    auto bar = Element("bar", root, {});
    bar->Stretch(30, 400, 50, 10);
    EXPECT_EQ(corner->WorldCorners()[2], Vec3(490, 230));
    EXPECT_EQ(bar->Size(), Vec2(920, 90));

    root->SetSize({2000, 600});
    EXPECT_EQ(corner->WorldCorners()[2], Vec3(990, 280));
    EXPECT_EQ(bar->Size(), Vec2(1920, 190));
    EXPECT_EQ(bar->OffsetMin(), Vec2(30, 400));
    EXPECT_EQ(bar->OffsetMax(), Vec2(-50, -10));
    EXPECT_TRUE(bar->ContainsWorldPoint({0, 200}));
    EXPECT_FALSE(bar->ContainsWorldPoint({0, -200}));
}

TEST_F(Layouts, ARowGivesMinimumWishAndSurplus) {
    auto row = root->Object()->Add<LineLayout>();
    row->spacing = 10;
    row->margins = {20, 20, 5, 5};
    auto fixed = Element("fixed", root, {100, 50}), greedy = Element("greedy", root, {50, 50});
    auto ignored = Element("ignored", root, {70, 70}), hidden = Element("hidden", root, {70, 70});
    greedy->Object()->Add<LayoutElement>()->greedyWidth = 1;
    greedy->Get<LayoutElement>()->minimumWidth = 30;
    greedy->Get<LayoutElement>()->greedyHeight = 1;
    ignored->Object()->Add<LayoutElement>()->ignoresLayout = true;
    hidden->Object()->SetActive(false);
    row->LayOutNow();
    EXPECT_EQ(UpperLeft(fixed, root), Vec2(20, 5));
    EXPECT_EQ(fixed->Size(), Vec2(100, 50));
    EXPECT_EQ(UpperLeft(greedy, root), Vec2(130, 5));
    EXPECT_EQ(greedy->Size(), Vec2(850, 490));
    EXPECT_EQ(ignored->Size(), Vec2(70, 70));

    root->SetSize({90, 500});  // too small: nobody gets more than there is, but the minimum
    row->LayOutNow();
    EXPECT_EQ(greedy->Size().x, 30);
}

TEST_F(Layouts, WhoSaysOneSizeKeepsTheOther) {
    auto row = root->Object()->Add<LineLayout>();
    auto wide = Element("wide", root, {80, 116});
    wide->Object()->Add<LayoutElement>()->minimumWidth = 130;
    row->LayOutNow();
    EXPECT_EQ(wide->Size(), Vec2(130, 116));
}

TEST_F(Layouts, GroupsWithinGroupsAreRightAfterOneCall) {
    auto column = root->Object()->Add<LineLayout>();
    column->direction = LineLayout::Direction::Column;
    column->fitsHeight = true;
    column->spacing = 10;
    auto grid = Element("grid", root, {1000, 0});
    auto cells = grid->Object()->Add<GridLayout>();
    cells->cell = {300, 100};
    cells->columns = 3;
    cells->spacing = {10, 20};
    std::vector<Ref<UiRect>> inner;
    for (int i = 0; i < 5; ++i) inner.push_back(Element("cell", grid, {}));
    auto footer = Element("footer", root, {10, 40});
    column->LayOutNow();
    EXPECT_EQ(root->Size(), Vec2(1000, 270));
    EXPECT_EQ(UpperLeft(footer, root), Vec2(0, 230));
    EXPECT_EQ(UpperLeft(inner[4], grid), Vec2(310, 120));
    EXPECT_EQ(inner[4]->Size(), Vec2(300, 100));
}

}  // namespace
