#include "scenes/retention/forge_row.h"

#include "engine/ui/ui_particles.h"
#include "home/retention/forge/forge_level_progress_point.h"
#include "home/retention/forge/forge_panel.h"
#include "home/retention/forge/forge_star_progress_point.h"
#include "scenes/kit/window.h"
#include "scenes/retention/hub_screens.h"
#include "ui/tap_beside.h"

namespace {

constexpr Vec2 pointSize{190, 460};

Ref<UiParticles> AddFlight(Ui point, const char* picture, int count) {
    auto burst = point.Box(picture).Size(10, 10).Add<UiParticles>();
    burst->sprite = Sprite::Find(picture);
    burst->count = count;
    return burst;
}

// The road to the next point, which fills, and the star that flies in.
template <class Point>
Ref<Point> MakePoint(const char* name) {
    auto root = SceneObject::CreateTemplate(name);
    root->Add<UiRect>()->SetSize(pointSize);
    auto point = root->Add<Point>();
    const auto road = [&](Color color) {
        return Ui(root).Picture("ui/white").Size(pointSize.x, 26).At(pointSize.x / 2, 0).Colour(color).Untouchable();
    };
    road(Color::Hex(0x39447A));
    point->imageFill = road(Palette::Coins);
    point->imageFill->SetMode(ImageView::Mode::FilledRight);
    point->expPI = AddFlight(Ui(root), "forge/star_on", 1);
    point->expPI->target = root->Get<UiRect>();
    point->expPI->life = {0.4f, 0.4f};
    return point;
}

Ref<ForgeStarProgressPoint> MakeStar() {
    auto star = MakePoint<ForgeStarProgressPoint>("Star");
    Ui point(star->Object());
    point.Picture("forge/star_off").Size(90, 84).Untouchable();
    star->blueStar = point.Picture("forge/star_on").Size(90, 84).Untouchable().Object();
    return star;
}

Ref<ForgeLevelProgressPoint> MakeLevel() {
    auto level = MakePoint<ForgeLevelProgressPoint>("Level");
    Ui point(level->Object());
    point.Picture("forge/level_off").Size(124, 118).Untouchable();
    level->levelReachedGO = point.Picture("forge/level_on").Size(124, 118).Untouchable().Object();
    level->levelLabel = point.Text("", 50).At(0, 2).Size(96, 70);
    auto card = point.Panel("Reward", Look::Rare).At(0, 156).Size(168, 168).Untouchable();
    level->rewardsRect = card.Object();
    auto picture = card.Picture("icons/coin").At(0, 18).Size(104, 104).Untouchable();
    picture->SetAspect(ImageView::Aspect::Whole);
    level->rewardPicture = picture;
    level->rewardAmountField = card.Text("", 38).Hang(0.5f, 0).At(0, 8).Size(150, 48).Shrink(18);
    level->collectedGO = card.Picture("icons/tick").Hang(1, 1).At(14, 14).Size(60, 60).Untouchable().Object();
    level->coinPI = AddFlight(card, "icons/coin", 10);
    level->woodPI = AddFlight(card, "icons/wood", 10);
    return level;
}

}  // namespace

void AddForgeRow(Ui layer) {
    auto screen = layer.Box("Forge row").Fill();
    auto panel = HubPieces::AddPanel<ForgePanel>(screen);
    auto beside = screen.Dim().Add<TapBeside>();
    auto window = screen.Panel("Window").Size(1900, 640);
    window.Title("Forge");
    auto view = window.Panel("Road", Look::Inset).Fill(40, 40, 40, 120);
    view.Add<Mask>()->inset = 6;
    panel->scrollRect = view.Add<ScrollView>();
    panel->scrollRect->isHorizontal = true;
    panel->scrollRect->isVertical = false;
    panel->container = view.Box("Points").Hang(0, 0.5f).At(0, -80).Size(1000, pointSize.y);
    panel->scrollRect->content = panel->container;
    panel->pointWidth = pointSize.x;
    panel->levelPointPrefab = MakeLevel();
    panel->starPointPrefab = MakeStar();
    beside->cross = AddCross(window).OnClick(panel, &ForgePanel::ForceClose);
}
