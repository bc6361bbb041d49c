#include "scenes/store/piggy_bank_screen.h"

#include "home/progression/menu_panel.h"
#include "home/result/conclusion_controller.h"
#include "home/store/iap/ui_item.h"
#include "home/store/offers/pop_up_controller.h"
#include "home/store/piggy_bank/piggy_bank_menu_button.h"
#include "home/store/piggy_bank/piggy_bank_pop_up.h"
#include "home/store/piggy_bank/piggy_bank_swing_animator.h"
#include "home/store/piggy_bank/piggy_picture.h"
#include "scenes/kit/find.h"
#include "scenes/menu/layers.h"
#include "scenes/progression/pieces.h"
#include "ui/panel_controller.h"

using Tessaro::Internal::IAP::IAPUIItem;

namespace {

constexpr Vec2 pigSize{480, 424}, heapSize{150, 180};
constexpr float windowHeight = -78, windowSize = 132;  // of the window in its belly

// The gems lie behind the body, whose window is a hole.
Ref<PiggyPicture> AddPig(Ui parent, float width) {
    auto pig = parent.Box("Pig").Size(pigSize.x, pigSize.y);
    auto stretch = pig.Box("Stretch").Size(pigSize.x, pigSize.y);
    stretch.Object()->transform.SetLocalScale(Vec3::One() * (width / pigSize.x));
    auto picture = pig.Add<PiggyPicture>();
    auto belly = stretch.Box("Belly").At(0, windowHeight).Size(windowSize, windowSize);
    belly.Picture("piggy/hollow").Fill().Untouchable();
    belly.Add<Mask>();
    picture->heap = belly.Picture("piggy/heap").Size(heapSize.x, heapSize.y).Untouchable();
    picture->heapAtBottom = -(windowSize + heapSize.y) / 2;
    picture->heapAtTop = picture->heapAtBottom + windowSize + 10;
    picture->belly = belly.Object();
    picture->body = stretch.Picture("piggy/clay").Fill().Untouchable();
    picture->glass = stretch.Picture("piggy/glass").At(0, windowHeight).Size(140, 140).Untouchable().Object();
    picture->face = stretch.Picture("piggy/face_calm").At(0, 52).Size(240, 140).Untouchable();
    return picture;
}

Ref<UiParticles> AddBurst(Ui parent, const char* picture) {
    auto burst = parent.Box(picture).Size(10, 10).Add<UiParticles>();
    burst->sprite = Sprite::Find(picture);
    burst->catchesPointer = false;
    return burst;
}

// The window.

void AddPigOnStage(Ui window, PiggyBankPopUp& bank) {
    auto stage = window.Box("Stage").At(-350, -30).Size(10, 10);
    auto rays = stage.Picture("battle/rays").Size(760, 760).Colour(Palette::Coins.WithAlpha(0.5f)).Untouchable();
    rays.Spin(12);
    bank.picture = AddPig(stage, 620);
    bank.spriteFlashOverlay =
        stage.Picture("effects/glow").Size(900, 860).Colour(Color::White().WithAlpha(0)).Untouchable();

    bank.celebrationParticles = AddBurst(stage, "effects/star");
    bank.celebrationParticles->count = 50;
    bank.celebrationParticles->duration = 2;
    bank.celebrationParticles->burst = {300, 760};
    bank.celebrationParticles->life = {0.7f, 1.2f};
    bank.celebrationParticles->SetColor(Palette::Coins);
}

void AddCount(Ui window, PiggyBankPopUp& bank) {
    bank.descriptionText = window.Text("", 44).At(330, 160).Size(600, 200).Shrink(22);
    auto bar = window.Bar().At(350, -16).Size(530, 84);
    bank.fillSlider = bar;
    bank.storedGemsText = bar.Text("", 46).Fill(60, 0, 20, 0).Shrink(22);
    bank.progressFillIcon = bar.Picture("icons/gem").Hang(0, 0.5f).At(-46, 0).Size(124, 124).Untouchable().Object();
}

void AddPrice(Ui window, PiggyBankPopUp& bank) {
    auto tile = window.Add<IAPUIItem>();
    auto place = window.Box("Price").Hang(0.5f, 0).At(330, 60).Size(470, 160);
    auto pay = place.Button("", Look::Price).Fill();
    tile->purchasePriceText = pay.Text("", 70).Fill(30, 24, 30, 6).Shrink(22);
    tile->purchaseButton = pay->Get<Tessaro::Button>();
    bank.iapUIItem = tile;
    auto lock = place.Box("Lock").Hang(1, 1).At(34, 40).Size(130, 130);
    bank.lockIcon = lock.Picture("icons/lock").Fill().Untouchable();
    bank.lockedSprite = Sprite::Find("icons/lock");
    bank.unlockedSprite = Sprite::Find("piggy/lock_open");
    auto badge = place.Panel("Now", Look::Danger).Hang(0, 1).At(-40, 52).Size(290, 84).Untouchable();
    badge.Text(Words("piggy_bank_now"), 42).Fill(18, 14, 18, 4).Shrink(22);
    bank.limitedOfferObject = badge.Object();
    auto tick = place.Picture("icons/tick").At(0, 10).Size(210, 210).Untouchable().Hidden();
    tick.Add<PopInOnEnable>();
    bank.claimedCheckmark = tick.Object();
}

// They fly on when the window is closed.
void AddClaimedGems(Ui sky, PiggyBankPopUp& bank) {
    bank.claimGemsPI = AddBurst(sky, "icons/gem");
    bank.claimGemsPI->duration = 1.2f;
    bank.claimGemsPI->burst = {120, 320};
}

void AddBank(Ui canvas, Ui sky, Ref<PopUpController> offers) {
    auto place = canvas.Box("PiggyBank").Fill();
    auto bank = place.Add<PiggyBankPopUp>();
    auto [window, popUp] = AddPopUp(place, "Sheet", {1420, 820});
    window.At(0, -46);
    bank->popUp = popUp;
    bank->titleText = window.Title("").Shrink(22);
    AddPigOnStage(window, *bank);
    AddClaimedGems(sky, *bank);
    AddCount(window, *bank);
    AddPrice(window, *bank);
    offers->otherPopUps.push_back(popUp);
}

// The menu.

Ref<PiggyBankMenuButton> AddButton(Ui menu) {
    auto place = menu.Box("PiggyBank").Hang(1, 1).At(-16, -346).Size(190, 206);
    auto button = place.Add<PiggyBankMenuButton>();
    button->fullIndicator =
        place.Picture("battle/rays").Size(280, 280).Colour(Palette::Coins.WithAlpha(0.7f)).Untouchable().Object();
    auto touch = place.Picture("ui/white").Fill().Colour(Color::Clear());
    touch.As<Tessaro::Button>().OnClick(button, &PiggyBankMenuButton::OnButtonClicked);
    auto rope = place.Box("Rope").At(0, 16).Size(190, 170);
    rope.Add<PiggyBankSwingAnimator>();
    button->picture = AddPig(rope, 200);
    auto bar = place.Bar().Hang(0.5f, 0).Size(170, 46);
    button->fillSlider = bar;
    button->gemsCountText = bar.Text("", 32).Fill(30, 0, 8, 0).Shrink(22);
    bar.Picture("icons/gem").Hang(0, 0.5f).At(-22, 0).Size(62, 62).Untouchable();
    auto dot = place.Mark().At(4, 0);
    button->notificationDot = dot.Object();
    return button;
}

}  // namespace

void AddPiggyBank(Ref<SceneObject> controllers) {
    auto panels = Find<PanelController>(controllers);
    auto menu = panels->canvas->GetInChildren<MenuPanel>(SceneObject::Inactive::Included);
    AddBank(On(controllers, MenuLayer::PiggyBank), On(controllers, MenuLayer::Flights),
            Find<PopUpController>(controllers));
    auto button = AddButton(Ui(menu->Object()));
    if (auto conclusion = Find<ConclusionController>(controllers)) conclusion->piggyBankMenuButton = button;
}
