#include "engine/data/assets.h"
#include "home/progression/arenas/arena_progression_panel.h"
#include "player/arenas/arena_database.h"
#include "player/catalogue/so_holder.h"
#include "scenes/progression/pieces.h"
#include "scenes/progression/screens.h"
#include "ui/kit/fill.h"
#include "ui/motion/ui_path_slider.h"

using namespace ProgressionPieces;

namespace {

constexpr Vec2 islandSize{960, 560};
constexpr float islandStep = 1010, margin = 260;

// Of the looks of the arenas only what an island needs.
struct IslandLook {
    struct Ground {
        Color grass, soil;
        static void Fields(auto& field) { field("grass", &Ground::grass)("soil", &Ground::soil); }
    };
    struct Prop {
        std::string picture;
        Color tint;
        static void Fields(auto& field) { field("picture", &Prop::picture)("tint", &Prop::tint); }
    };
    Ground ground;
    std::vector<Prop> props;
    static void Fields(auto& field) { field("ground", &IslandLook::ground)("props", &IslandLook::props); }
};
struct IslandLooks {
    static constexpr bool IsPart = true;
    std::vector<IslandLook> arenas;
    static void Fields(auto& field) { field("arenas", &IslandLooks::arenas); }
    void Check() const { OwnFiles::ExpectSome(arenas, "arenas"); }
};

// Behind the way, so that they hide nothing.
void AddProps(Ui island, const IslandLook& look, int arena) {
    const Vec2 places[] = {{-330, 226}, {-150, 262}, {40, 274}, {210, 262}, {350, 214}};
    auto props = look.props;
    std::erase_if(props, [](const auto& prop) { return prop.picture.empty(); });  // puddles have none
    for (size_t i = 0; i < std::size(places) && !props.empty(); ++i) {
        const auto& prop = props[(i * 2 + size_t(arena)) % props.size()];
        auto picture = island.Picture(prop.picture).Untouchable().Colour(prop.tint);
        const Vec2 own = picture->GetSprite() ? picture->GetSprite()->pixels : Vec2{100, 100};
        const float scale = std::min(150 / own.y, 190 / own.x);
        picture.Size(own.x * scale, own.y * scale);
        picture->Get<UiRect>()->SetPivot({0.5f, 0});
        picture->Get<UiRect>()->SetAnchoredPosition(places[i] - Vec2(0, 52));
    }
}

Ref<CastleHandleTag> AddCastleMarker(Ui path) {
    auto marker = path.Box("Castle").Size(170, 190);
    auto tag = marker.Add<CastleHandleTag>();
    marker->SetPivot({0.5f, 0.2f});
    marker.Picture("arenas/castle").Fill().Untouchable();
    // Before its wheels: above it hang the rewards.
    auto pill = marker.Panel("Trophies", Look::Inset).Hang(0.5f, 0).At(0, -14).Size(170, 58).Untouchable();
    pill.Picture("icons/trophy").Hang(0, 0.5f).At(-14, 2).Size(70, 70).Untouchable();
    tag->trophyAmountField = pill.Text("", 38).Fill(52, 2, 10, 4).Shrink(20);
    return tag;
}

Ref<APArenaItem> AddIsland(Ui content, const IslandLook& look, int arena) {
    const float x = margin + islandSize.x / 2 + islandStep * float(arena);
    auto place = content.Box("Island").Size(islandSize.x, islandSize.y);
    place->SetAnchors({0, 0.5f}, {0, 0.5f});
    place->SetAnchoredPosition({x, arena % 2 == 0 ? -70.f : 10.f});
    auto item = place.Add<APArenaItem>();
    item->arenaIndex = arena;
    auto root = place.Box("Picture").Fill().Hidden();  // the map shows those in sight
    item->renderRoot = root.Object();
    root.Picture("arenas/island_soil").At(0, -16).Untouchable().Colour(look.ground.soil);
    root.Picture("arenas/island_top").At(0, 90).Untouchable().Colour(look.ground.grass);
    AddProps(root, look, arena);

    auto way = root.Box("Way").Fill();
    auto path = way.Add<UIPathSlider>();
    path->catchesPointer = false;
    path->thickness = 26;
    path->trackColor = Palette::Ink.WithAlpha(0.35f);
    path->fillColor = Palette::Coins;
    for (Vec2 point : {Vec2{-400, 110}, {-250, 40}, {-80, 130}, {90, 40}, {250, 130}, {400, 80}})
        path->pathPoints.push_back(way.Box("Bend").At(point.x, point.y).Size(10, 10));
    item->pathSlider = path;
    item->milestonePointsParent = root.Box("Milestones").Fill().Object();
    item->castleHandle = AddCastleMarker(root.Box("Castle").Fill());  // above all that it passes
    path->handle = item->castleHandle->Get<UiRect>();

    auto title = root.Panel("Title", Look::Card).At(0, -70).Size(330, 92).Untouchable();
    title.Text(Words("generic_arena") + " " + std::to_string(arena + 1), 52).Fill(14, 12, 14, 4);
    item->arenaTitleRect = title->Get<UiRect>();
    return item;
}

Ref<SceneObject> MakeMilestone() {
    auto milestone = SceneObject::CreateTemplate("Milestone");
    milestone->Add<UiRect>()->SetSize({84, 84});
    Ui ui(milestone);
    auto point = milestone->Add<ArenaMilestonePoint>();
    const auto marker = [&](const char* plain, const char* claimed, float size) {
        auto look = ui.Picture(plain).Size(size, size).Untouchable();
        look.Picture(claimed).Fill().Untouchable().Hidden();
        return look.Object();
    };
    point->normalMilestonePoint = marker("arenas/marker", "arenas/marker_done", 64);
    point->unlockMilestonePoint = marker("arenas/gate", "arenas/gate_done", 100);

    auto label = ui.Box("Reward").Size(130, 130);
    label->SetPivot({0.5f, 0});
    point->rewardRect = label;
    auto normal = label.Panel("Normal", Look::Card).At(0, 26).Size(118, 118).Untouchable();
    point->rewardImage = normal.Picture("icons/star").Fill(12, 22, 12, 10).Untouchable();
    point->rewardImage->SetAspect(ImageView::Aspect::Whole);
    point->rewardAmountField = normal.Text("", 40).Hang(0.5f, 0).At(0, -6).Size(118, 52).Shrink(20);
    point->normalRewardCollectedGO =
        normal.Picture("icons/tick").Hang(1, 1).At(16, 12).Size(58, 58).Untouchable().Object();
    point->normalRewardParent = normal.Object();
    auto unlock = label.Panel("Great", Look::Legendary).At(0, 60).Size(176, 176).Untouchable();
    point->unlockReward = AddUnlockDisplay(unlock, 150);
    point->unlockReward->Get<UiRect>()->SetAnchoredPosition({0, 6});
    point->unlockedRewardCollectedGO =
        unlock.Picture("icons/tick").Hang(1, 1).At(16, 12).Size(74, 74).Untouchable().Object();
    point->unlockRewardParent = unlock.Object();
    return milestone;
}

// At the edge of the screen: what lies beyond it.
Ref<AnimatedShortcut> AddShortcut(Ui screen, bool isLeft, float y, Ref<ArenaProgressionPanel> panel, bool toCastle) {
    auto place = screen.Box("Shortcut").Hang(isLeft ? 0 : 1, 0.5f).At(isLeft ? 26 : -26, y).Size(200, 170);
    auto button = place.Button("", toCastle ? Look::Secondary : Look::Price).Size(200, 170);
    button.OnClick(panel,
                   toCastle ? &ArenaProgressionPanel::ScrollToCastle : &ArenaProgressionPanel::ScrollToBigUnlock);
    auto shortcut = button.Add<AnimatedShortcut>();
    shortcut->slideFromLeft = isLeft;
    shortcut->slideDistance = 260;
    button.Add<CanvasGroup>();
    button.Picture(isLeft ? "icons/arrow_left" : "icons/arrow_right")
        .Hang(isLeft ? 0 : 1, 0.5f)
        .At(isLeft ? 8 : -8, 6)
        .Size(56, 56)
        .Untouchable();
    const float inwards = isLeft ? 26 : -26;
    if (toCastle) {
        button.Picture("arenas/castle").At(inwards, 6).Size(110, 124).Untouchable();
    } else {
        auto reward = AddUnlockDisplay(button, 124);
        reward->Get<UiRect>()->SetAnchoredPosition({inwards, 6});
        panel->nextBigUnlockDisplays.push_back(reward);
    }
    return shortcut;
}

void AddSky(Ui screen) {
    auto sky = screen.Box("Sky").Fill(-400, 0, -400, 0).Add<Tessaro::Fill>();
    sky->Change([](Tessaro::FillLook& look) {
        look.patternColor = Color::Clear();
        look.enableGradient = true;
        look.gradientFrom = Color::Hex(0xC4EEFF);
        look.gradientTo = Color::Hex(0x3D9BEA);
    });
}

// Far ones are small and pale.
void AddClouds(Ui content, int arenas) {
    constexpr float heights[] = {390, -330, 240, -470, 450, -210};
    for (int i = 0; i < arenas * 3; ++i) {
        const float near = i % 2 == 0 ? 1 : 0.55f;
        auto cloud =
            content.Picture("arenas/cloud").Untouchable().Colour(Color::White().WithAlpha(0.35f + 0.5f * near));
        cloud->Get<UiRect>()->SetAnchors({0, 0.5f}, {0, 0.5f});
        cloud.At(islandStep / 3 * float(i) + 120, heights[i % 6]).Size(420 * near, 190 * near);
    }
}

}  // namespace

void AddArenaMap(Ui layer) {
    auto screen = layer.Box("Map").Fill();
    auto panel = screen.Add<ArenaProgressionPanel>();
    screen.Add<CanvasGroup>();
    AddSky(screen);

    auto window = screen.Box("Window").Fill();
    panel->viewport = window;
    window.Picture("ui/white").Fill().Colour(Color::Clear());
    auto scroll = window.Add<ScrollView>();
    scroll->isHorizontal = true;
    scroll->isVertical = false;
    panel->scrollRect = scroll;
    const auto looks = Assets<IslandLooks>::Load("config/arenas_dressing");
    const auto arenas = ArenaDatabase::Load();
    const int count = int(arenas->arenas.size());
    auto content = window.Box("Content");
    content->SetPivot({0, 0.5f});
    content->SetAnchors({0, 0}, {0, 1});
    content->SetSizeDelta({2 * margin + islandStep * float(count - 1) + islandSize.x, 0});
    content->SetAnchoredPosition({0, 0});
    scroll->content = panel->content = content;
    AddClouds(content, count);
    // The way runs on from island to island, below them.
    for (int arena = 0; arena < count; ++arena) {
        auto island = AddIsland(content, looks->arenas[size_t(arena) % looks->arenas.size()], arena);
        island->showNextArenaUnlockReward = arena + 1 < count;
        panel->arenas.push_back(island);
    }
    panel->milestoneTemplate = MakeMilestone();

    auto home = screen.Box("Home").Hang(1, 1).At(-36, -28).Size(120, 120);
    auto button = home.IconButton("close", Look::Danger).At(400, 0).Size(120, 120);
    panel->homeButton = button.OnClick(panel, &ArenaProgressionPanel::ForceClose);
    panel->buttonA = AddShortcut(screen, true, -120, panel, true);
    panel->buttonB = AddShortcut(screen, false, -120, panel, true);
    panel->buttonC = AddShortcut(screen, false, 80, panel, false);
    panel->buttonD = AddShortcut(screen, true, 80, panel, false);
}
