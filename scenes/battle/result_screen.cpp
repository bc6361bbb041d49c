#include "battle/result/conclusion_panel.h"
#include "scenes/battle/pieces.h"
#include "scenes/battle/screens.h"
#include "ui/motion/infinite_rotate_image.h"

using namespace BattlePieces;

namespace {

constexpr float windowX = 330;  // the castle celebrates on the left

Ref<SceneObject> AddBadge(Ui banner, const char* picture, const char* key, Look look) {
    auto badge = banner.Box(key).Size(900, 420);
    auto plate = badge.Panel("Plate", look).At(0, -70).Size(760, 170);
    plate.Text(Words(key), 110).Fill(30, 24, 30, 8)->Change([](TextFormat& f) { f.smallestSize = 50; });
    badge.Picture(picture).At(0, 96).Size(330, 220);
    return badge.Object();
}

Ref<Label> AddReward(Ui room, const char* icon, float x, Ref<SceneObject>& row) {
    auto card = room.Panel(icon, Look::Card).At(x, 0).Size(260, 250);
    card.Picture(icon).At(0, 40).Size(140, 140);
    row = card.Object();
    return card.Text("", 62).Hang(0.5f, 0).At(0, 14).Size(240, 84);
}

void AddMvp(Ui screen, ConclusionPanel& panel) {
    auto card = screen.Panel("Mvp", Look::Legendary).Hang(0, 0).At(70, 70).Size(640, 270);
    auto frame = card.Panel("Portrait", Look::Card).Hang(0, 0.5f).At(26, 4).Size(200, 200);
    panel.MVPImage = frame.Picture("icons/star").Fill(14, 18, 14, 10);
    panel.MVPImage->SetAspect(ImageView::Aspect::Whole);
    auto line = [&](const std::string& words, float size, float y) {
        auto label = card.Text(words, size).Hang(0, 0.5f).At(250, y).Size(370, size * 1.4f);
        label->Change([](TextFormat& f) { f.smallestSize = 20; });
        AlignTo(label, 0);
        return label;
    };
    line(Words("result_mvp"), 34, 82);
    panel.MVPName = line("", 54, 32);
    auto number = [&](const char* icon, float x) {
        card.Picture(icon).Hang(0, 0.5f).At(x, -54).Size(72, 72);
        auto label = card.Text("0", 46).Hang(0, 0.5f).At(x + 82, -54).Size(110, 64);
        AlignTo(label, 0);
        return label;
    };
    panel.MVPDamage = number("icons/castle", 248);
    panel.MVPKills = number("battle/soldier", 440);
    panel.MVPPanel = card.Object();
}

}  // namespace

void AddResultScreen(Ui canvas) {
    auto screen = canvas.Box("Result").Fill();
    auto panel = screen.Add<ConclusionPanel>();
    screen.Add<CanvasGroup>();
    screen.Picture("ui/white").Fill().Colour(Palette::Ink.WithAlpha(0.35f));
    AddMvp(screen, *panel);

    auto rays = screen.Picture("battle/rays").At(windowX, 170).Size(1700, 1700).Untouchable();
    rays.Colour(Palette::Coins.WithAlpha(0.5f));
    auto spin = rays.Add<InfiniteRotateImage>();
    spin->rotationMode = InfiniteRotateImage::RotationMode::Spin;
    spin->rotationAngle = 12;
    panel->victoryRays = rays.Object();

    auto content = screen.Panel("Rewards", Look::Panel).At(windowX, -120).Size(1040, 420);
    panel->contentRect = content->Get<UiRect>();
    auto room = content.Panel("Room", Look::Inset).Fill(44, 56, 44, 56);
    panel->trophiesText = AddReward(room, "icons/trophy", -300, panel->trophiesRect);
    panel->coinsText = AddReward(room, "icons/coin", 0, panel->coinsRect);
    panel->woodText = AddReward(room, "icons/wood", 300, panel->woodRect);
    panel->rewards = content.Object();

    auto banner = screen.Box("Banner").At(windowX, 270).Size(900, 420);
    panel->bannerParent = banner;
    panel->victoryBadge = AddBadge(banner, "battle/victory", "result_victory", Look::Price);
    panel->defeatBadge = AddBadge(banner, "battle/defeat", "result_defeat", Look::TabOff);
    panel->continueButton = screen.Button(Words("generic_continue"), Look::Primary)
                                .At(windowX, -420)
                                .Size(420, 140)
                                .OnClick(Ref<ConclusionPanel>(panel), &ConclusionPanel::OnContinueClick)
                                .Object();
}
