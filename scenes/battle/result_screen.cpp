#include "home/result/conclusion_panel.h"
#include "home/result/moving_arrow_multiplier.h"
#include "home/store/offers/rv_button_end_screen.h"
#include "scenes/battle/pieces.h"
#include "scenes/battle/screens.h"
#include "scenes/kit/stat.h"
#include "scenes/videos/video_button.h"
#include "ui/format_number.h"

using namespace BattlePieces;

namespace {

constexpr float windowX = 330;  // the castle celebrates on the left

Ref<SceneObject> AddBadge(Ui banner, const char* picture, const char* key, Look look) {
    auto badge = banner.Box(key).Size(900, 420);
    auto plate = badge.Panel("Plate", look).At(0, -70).Size(760, 170);
    plate.Text(Words(key), 110).Fill(30, 24, 30, 8).Shrink(50);
    badge.Picture(picture).At(0, 96).Size(330, 220);
    return badge.Object();
}

Ref<Label> AddReward(Ui room, const char* icon, float x, Ref<SceneObject>& row) {
    auto card = room.Panel(icon, Look::Card).At(x, 0).Size(260, 230);
    card.Picture(icon).At(0, 36).Size(128, 128);
    row = card.Object();
    return card.Text("", 62).Hang(0.5f, 0).At(0, 12).Size(240, 84);
}

// "3X" on the corner of what was multiplied.
Ref<Label> AddMultiplier(const Ref<SceneObject>& card) {
    auto label = Ui(card).Text("", 64).Hang(1, 1).At(24, 24).Size(130, 80).Colour(Palette::Coins);
    label->Place().SetLocalAngle(-8);
    return label;
}

// The arrow swings over five fields, and the button stops it.
void AddOffer(Ui screen, const Ref<ConclusionPanel>& panel) {
    auto offer = screen.Box("Offer").At(windowX - 200, -346).Size(620, 360);
    auto dial = offer.Picture("battle/dial").Hang(0.5f, 1).Size(480, 256).Untouchable();
    auto hand = dial.Picture("battle/dial_arrow").Size(96, 224).Untouchable();
    hand->Get<UiRect>()->SetPivot({0.5f, 48 / 224.f});
    hand->Get<UiRect>()->SetAnchors({0.5f, 0}, {0.5f, 0});
    hand.At(0, 22);
    auto arrow = hand.Add<MovingArrowMultiplier>();
    for (auto [angle, times] : {std::pair{71, 1.5f}, {35, 2.f}, {0, 3.f}, {-35, 2.f}, {-71, 1.5f}}) {
        const float turned = ToRadians(float(angle));
        const Vec2 place = Vec2(-std::sin(turned), std::cos(turned)) * 166;
        auto zone = dial.Text(FormatNumber::Decimal(times) + "X", 40).Hang(0.5f, 0);
        arrow->zones.push_back(zone.At(place.x, place.y - 8).Size(110, 56).Object());
    }

    auto button = offer.Button("", Look::Secondary).Hang(0.5f, 0).Size(500, 140);
    auto video = button.Add<RVButtonEndScreen>();
    FillVideoButton(button, video, VideoPlaces::Result, "result_multiply");
    button.OnClick(arrow, &MovingArrowMultiplier::StopMoving);
    video->movingArrowMultiplier = arrow;
    video->onRVSuccessWatch.Add(panel, &ConclusionPanel::OnAdWatchSuccess);
    video->onRVFailWatch.Add(panel, &ConclusionPanel::DoubleMoneyFailed);
    arrow->rvButton = video;
    panel->arrow = arrow;
    panel->offer = offer.Object();
}

// They draw in from the right.
void AddBackgrounds(Ui screen, ConclusionPanel& panel) {
    auto victory = screen.Box("Victory").Fill(), defeat = screen.Box("Defeat").Fill();
    auto rays = victory.Picture("battle/rays").At(windowX, 170).Size(1700, 1700).Untouchable();
    rays.Colour(Palette::Coins.WithAlpha(0.5f));
    rays.Spin(12);
    // Without an end that could be seen.
    auto clouds = defeat.Picture("battle/storm").Hang(0.5f, 1).Size(8000, 152).Untouchable();
    clouds->SetMode(ImageView::Mode::Tiled);
    panel.victoryBackground = victory.Object();
    panel.defeatBackground = defeat.Object();
    panel.victoryVisuals = {Color::Hex(0xFFF0A8).WithAlpha(0.4f), "card", EnviromentalEffectType::confetti};
    panel.defeatVisuals = {Palette::Ink, "common", EnviromentalEffectType::storm};
}

void AddMvp(Ui screen, ConclusionPanel& panel) {
    auto card = screen.Panel("Mvp", Look::Legendary).Hang(0, 0).At(70, 70).Size(740, 270);
    auto frame = card.Panel("Portrait", Look::Card).Hang(0, 0.5f).At(26, 4).Size(200, 200);
    panel.MVPImage = frame.Picture("icons/star").Fill(14, 18, 14, 10);
    panel.MVPImage->SetAspect(ImageView::Aspect::Whole);
    auto line = [&](const std::string& words, float size, float y) {
        return card.Text(words, size).Hang(0, 0.5f).At(250, y).Size(460, size * 1.4f).Shrink(20).Align(0);
    };
    line(Words("result_mvp"), 34, 82);
    panel.MVPName = line("", 54, 32);
    const auto number = [&](const char* icon, const char* words, float x, float width) {
        return AddStat(card.Box(words).Hang(0, 0.5f).At(x, -52).Size(width, 84), icon, Words(words));
    };
    panel.MVPDamage = number("icons/castle", "result_castle", 248, 210);
    panel.MVPKills = number("battle/soldier", "result_kills", 458, 260);
    panel.MVPPanel = card.Object();
}

}  // namespace

void AddResultScreen(Ui layer) {
    auto screen = layer.Box("Result").Fill();
    auto panel = screen.Add<ConclusionPanel>();
    screen.Add<CanvasGroup>();
    screen.Picture("ui/white").Fill().Colour(Palette::Ink.WithAlpha(0.35f));
    const auto glow = [&](float edge) {
        return screen.Picture("effects/glow").Hang(0.5f, edge).At(0, 600 * edge - 300).Size(6000, 600).Untouchable();
    };
    panel->topGlow = glow(1);
    panel->botGlow = glow(0);
    AddBackgrounds(screen, *panel);
    AddMvp(screen, *panel);

    auto content = screen.Panel("Rewards", Look::Panel).At(windowX, 6).Size(1040, 326);
    panel->contentRect = content->Get<UiRect>();
    auto room = content.Panel("Room", Look::Inset).Fill(36, 44, 36, 36);
    panel->trophiesText = AddReward(room, "icons/trophy", -300, panel->trophiesRect);
    panel->coinsText = AddReward(room, "icons/coin", 0, panel->coinsRect);
    panel->woodText = AddReward(room, "icons/wood", 300, panel->woodRect);
    panel->doubleMoneyLabel = AddMultiplier(panel->coinsRect);
    panel->doubleWoodLabel = AddMultiplier(panel->woodRect);
    panel->rewards = content.Object();

    auto banner = screen.Box("Banner").At(windowX, 320).Size(900, 420);
    panel->bannerParent = banner;
    panel->victoryBadge = AddBadge(banner, "battle/victory", "result_victory", Look::Price);
    panel->defeatBadge = AddBadge(banner, "battle/defeat", "result_defeat", Look::TabOff);
    // In one place after every battle, beside the offer: whoever taps there without looking never starts a video.
    auto next = screen.Button(Words("generic_continue"), Look::Primary).At(windowX + 340, -400).Size(380, 140);
    next.OnClick(Ref<ConclusionPanel>(panel), &ConclusionPanel::OnContinueClick).LeadsOut();
    panel->continueButton = next.Object();
    AddOffer(screen, panel);
}
