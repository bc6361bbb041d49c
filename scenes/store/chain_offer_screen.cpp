#include "scenes/store/chain_offer_screen.h"

#include "home/match/main_menu_controller.h"
#include "home/shell/main_menu_wild_card_hider.h"
#include "home/shell/top_bar_panel.h"
#include "home/store/chain_offer/chain_offer_animator.h"
#include "home/store/chain_offer/chain_offer_claims.h"
#include "home/store/chain_offer/chain_offer_controller.h"
#include "home/store/chain_offer/chain_offer_pop_up.h"
#include "home/store/chain_offer/chain_offer_token_bar.h"
#include "home/store/offers/pop_up_controller.h"
#include "scenes/kit/window.h"
#include "scenes/menu/layers.h"
#include "scenes/store/shop_pieces.h"
#include "ui/motion/infinite_pulse.h"
#include "ui/pop_up.h"
#include "ui/tap_beside.h"

using namespace ChainOffer;

namespace {

constexpr Vec2 windowSize{1800, 880}, stepSize{330, 330}, stepSpacing{60, 20};
constexpr float arrowSize = 78;

// The art of an event lies in a folder named like its picture on the menu.
struct Dress {
    std::string art;
    const char* frame;  // a style
    const char* drifting;
    Color driftColor;

    static Dress Of(const ChainOfferConfigSO& config) {
        if (config.menuIcon == "events/workshop")
            return {config.menuIcon, "workshopEvent", "effects/dot", Palette::Coins};
        if (config.menuIcon == "events/treasure")
            return {config.menuIcon, "treasureEvent", "effects/bubble", Color::White()};
        if (config.menuIcon == "events/wizards")
            return {config.menuIcon, "wizardsEvent", "effects/star", Palette::Coins};
        return {"events/druids", "druidsEvent", "effects/leaf", Color::Hex(0xA6E85C)};
    }
    std::string Picture(const char* name) const { return art + "/" + name; }
};

Ref<SceneObject> MakeTemplate(const char* name) {
    auto object = SceneObject::CreateTemplate(name);
    object->Add<UiRect>()->Stretch();
    return object;
}

Ref<SceneObject> MakeBackground(const Dress& dress) {
    auto background = MakeTemplate("Background");
    auto display = background->Add<ChainOfferBackgroundDisplay>();
    auto frame = ShopPieces::Plate(Ui(background), "Frame", dress.frame).Fill();
    display->backgroundImage = frame.Picture(dress.Picture("background")).Fill(16, 26, 16, 18).Untouchable();
    auto drift = frame.Box("Drift").Size(3000, 1300).Add<UiParticles>();
    drift->sprite = Sprite::Find(dress.drifting);
    drift->SetColor(dress.driftColor);
    drift->count = 22;
    drift->duration = 6;
    drift->life = {4, 7};
    drift->burst = {80, 260};
    drift->size = {24, 54};
    drift->usesRealTime = true;
    drift->onLastArrived.Add(drift, &UiParticles::Play);  // without end
    display->ambientParticles.push_back(drift);
    return background;
}

// The banner.

void AddTokenBar(Ui banner, ChainOfferBannerDisplay& display, const std::string& token) {
    auto place = banner.Box("Tokens").Hang(1, 1).At(-150, -28).Size(720, 110);
    display.progressBarContainer = place.Object();
    auto bar = place.Bar().Fill(50, 20, 60, 20);
    display.progressSlider = bar;
    display.progressText = bar.Text("", 44).Fill(70, 0, 70, 4).Shrink(20);
    auto coin = place.Picture(token).Hang(0, 0.5f).Size(112, 112).Untouchable();
    coin->SetAspect(ImageView::Aspect::Whole);
    display.progressTokenIcon = coin->Get<UiRect>();

    auto reward = place.Box("Reward").Hang(1, 0.5f).Size(128, 128);
    reward.Picture("effects/glow")
        .Size(210, 210)
        .Colour(Palette::Coins.WithAlpha(0.8f))
        .Untouchable()
        .Add<InfinitePulse>();
    auto sparks = reward.Box("Sparks").Size(20, 20).Add<UiParticles>();
    sparks->sprite = Sprite::Find("effects/star");
    sparks->SetColor(Palette::Coins);
    sparks->count = 16;
    sparks->life = {0.5f, 0.9f};
    sparks->burst = {70, 130};
    sparks->size = {32, 56};
    sparks->usesRealTime = true;
    display.progressRewardParticles = sparks;
    auto icon = reward.Picture("icons/gift").Size(124, 124).Untouchable();
    icon->SetAspect(ImageView::Aspect::Whole);
    display.progressRewardIcon = icon;
    display.progressRewardAmountText = reward.Text("", 42).Hang(0.5f, 0).At(0, -22).Size(170, 54).Shrink(20);
    display.progressRewardCheckmark = reward.Picture("icons/tick").At(30, -26).Size(84, 84).Untouchable().Object();

    auto flight = banner.Box("TokenFlight").Size(20, 20).Add<UiParticles>();
    flight->sprite = Sprite::Find(token);
    flight->life = {0.7f, 0.9f};
    flight->size = {46, 62};
    flight->usesRealTime = true;
    display.eventTokenParticles = flight;
}

Ref<SceneObject> MakeBanner(const Dress& dress, const std::string& token) {
    auto banner = MakeTemplate("Banner");
    auto display = banner->Add<ChainOfferBannerDisplay>();
    Ui window(banner);
    auto mascot = window.Picture(dress.Picture("mascot")).Hang(0, 0).At(36, 24).Untouchable();
    mascot->Get<UiRect>()->SetPivot({0.5f, 0});
    mascot->Get<UiRect>()->SetAnchoredPosition({296, 24});
    auto breath = mascot.Add<InfinitePulse>();
    breath->pulseScale = 1.015f;
    breath->pulseDuration = 1.6f;

    auto header = window.Picture(dress.Picture("header")).Hang(0, 1).At(-44, 24).Untouchable();
    display->titleText = header.Text("", 68).Fill(170, 44, 170, 34).Shrink(20);
    auto clock = window.Panel("Clock", Look::Inset).Hang(0, 1).At(100, -180).Size(430, 78).Untouchable();
    clock.Picture("icons/clock").Hang(0, 0.5f).At(-26, 2).Size(92, 92).Untouchable();
    display->timerText = clock.Text("", 42).Fill(72, 0, 20, 2).Shrink(20);
    display->closeButton = AddCross(window);
    AddTokenBar(window, *display, token);
    return banner;
}

// The steps.

ChainOfferStepItem::RewardSlot AddReward(Ui parent, float x, float size, float textSize) {
    auto icon = parent.Picture("icons/gift").At(x, 8).Size(size, size).Untouchable();
    icon->SetAspect(ImageView::Aspect::Whole);
    return {icon, parent.Text("", textSize).At(x, -58).Size(size + 24, textSize * 1.3f).Shrink(20)};
}

void AddRewards(Ui well, ChainOfferStepItem& item) {
    auto single = well.Box("Single").Fill(), both = well.Box("Double").Fill();
    item.singleRewardContainer = single.Object();
    item.doubleRewardContainer = both.Object();
    item.singleReward = AddReward(single, 0, 150, 52);
    item.doubleRewards = {AddReward(both, -68, 118, 42), AddReward(both, 68, 118, 42)};
}

// Small stars that come and go around what is sold.
Ref<SceneObject> AddTwinkles(Ui well) {
    auto twinkles = well.Box("Twinkles").Fill();
    float seconds = 0.7f;
    for (Vec2 at : {Vec2(-112, 52), Vec2(116, 30), Vec2(-96, -44), Vec2(104, -56)}) {
        auto star = twinkles.Picture("effects/star").At(at.x, at.y).Size(40, 40).Colour(Palette::Coins).Untouchable();
        auto pulse = star.Add<InfinitePulse>();
        pulse->startScale = 0.2f;
        pulse->pulseDuration = seconds += 0.17f;
    }
    return twinkles.Object();
}

void AddAction(Ui content, const Ref<ChainOfferStepItem>& item, const std::string& token) {
    auto row = content.Box("Action");
    row->SetAnchors({0, 0}, {1, 0});
    row->SetOffsets({0, 26}, {0, 116});
    item->actionButtonContainer = row;
    item->actionButtonLeftOffset = item->actionButtonRightOffsetWithoutTokenReward = 28;
    item->actionButtonRightOffsetWithTokenReward = 122;
    auto plate = row.Panel("Button", Look::Primary).Fill();
    item->actionButtonPlate = plate->Get<Tessaro::Background>();
    item->actionButtonText = plate.Text("", 48).Fill(16, 16, 16, 4).Shrink(20);
    item->actionButton = plate.Add<Tessaro::Button>();
    item->actionButton->onClick.Add(item, &ChainOfferStepItem::OnActionButtonPressed);
    item->actionButton->onRefused.Add(item, &ChainOfferStepItem::PlayLockShakeAnimation);

    // The button squeezes them out to the right.
    auto tokens = content.Box("Tokens").Hang(1, 0).At(-18, 24).Size(100, 100);
    item->tokenRewardContainer = tokens.Add<CanvasGroup>();
    auto icon = tokens.Picture(token).At(0, 10).Size(84, 84).Untouchable();
    icon->SetAspect(ImageView::Aspect::Whole);
    item->tokenRewardIcon = icon;
    item->tokenRewardAmountText = tokens.Text("", 38).Hang(0.5f, 0).At(0, -8).Size(110, 48).Shrink(20);
}

Ref<SceneObject> MakeStep(const Dress& dress, const std::string& token) {
    auto step = SceneObject::CreateTemplate("Step");
    step->Add<UiRect>()->SetSize(stepSize);
    auto item = step->Add<ChainOfferStepItem>();
    item->group = step->Add<CanvasGroup>();
    auto content = Ui(step).Box("Content").Fill();
    item->contentContainer = content;
    auto breathing = content.Box("Breathing").Fill();

    auto glow = ShopPieces::Plate(breathing, "Glow", "chainStep").Fill(4, 4, 4, 4).Untouchable();
    item->backgroundComponent = glow->Get<Tessaro::Background>();
    item->freeBackgroundSprite = Sprite::Find(dress.Picture("step_free"));
    item->paidBackgroundSprite = Sprite::Find(dress.Picture("step_paid"));
    item->backgroundImage = breathing.Picture(dress.Picture("step_free")).Fill(-18, -18, -18, -18).Untouchable();

    auto well = breathing.Box("Well").Fill(23, 120, 23, 35);
    auto turn = well.Box("Turn").Fill();
    ShopPieces::AddLight(turn, {0, 8}, 250);
    auto breath = turn.Add<InfinitePulse>();
    breath->target = breathing;
    breath->pulseScale = 1.03f;
    breath->pulseDuration = 0.8f;
    item->currentIndicator = turn.Object();
    item->rewardParticleEffect = AddTwinkles(well);
    AddRewards(well, *item);
    AddAction(breathing, item, token);
    item->checkmarkIcon = breathing.Picture("icons/tick").At(0, -94).Size(112, 112).Untouchable().Object();

    item->lockedLockSprite = Sprite::Find("icons/lock");
    item->unlockedLockSprite = Sprite::Find("events/lock_open");
    auto lock = breathing.Box("Lock").At(132, 136).Size(112, 112);
    item->lockIcon = lock.Picture("icons/lock").Fill().Untouchable();
    return step;
}

// The window.

// From each step to the next one.
void AddArrows(Ui way, const ChainOfferPopUp& window) {
    for (int i = 0; i + 1 < ChainOfferPopUp::VisibleStepSlots; ++i) {
        const Vec2 from = window.GetSnakePosition(i), to = window.GetSnakePosition(i + 1);
        const Vec2 middle = (from + to) / 2 + stepSize * Vec2(0.5f, -0.5f);
        auto arrow = way.Picture("events/arrow").Size(arrowSize, arrowSize).Untouchable();
        arrow->Get<UiRect>()->SetAnchors({0, 1}, {0, 1});
        arrow->Get<UiRect>()->SetAnchoredPosition(middle);
        arrow->Place().SetLocalAngle(to.x > from.x ? 0 : to.y > from.y ? 90 : -90);
    }
}

void AddWindow(Ui layer, const Ref<ChainOfferPopUp>& window) {
    // It grows as it opens, and must cover the edges from the first moment on.
    auto screen = layer.Box("Window").Fill();
    window->popUp->disableTarget = screen.Object();
    auto content = screen.Box("Content").Fill();
    window->canvasGroup = content.Add<CanvasGroup>();
    window->beside = content.Dim().Add<TapBeside>();

    // Below the counters that the rewards fly to.
    auto frame = content.Box("Frame").At(0, -62).Size(windowSize.x, windowSize.y);
    window->backgroundParent = frame.Box("Background").Fill();
    const Vec2 size = (stepSize + stepSpacing) * Vec2(3, 2) - stepSpacing;
    auto way = frame.Box("Steps").Hang(0, 1).At(624, -166).Size(size.x, size.y);
    window->stepsContainer = way.Box("Items").Fill();
    auto arrows = way.Box("Arrows").Fill();
    AddArrows(arrows, *window);
    window->Get<ChainOfferAnimator>()->arrows = arrows.Add<CanvasGroup>();
    window->bannerParent = frame.Box("Banner").Fill();

    auto restore = frame.Button(Words("chainOffer_restore"), Look::TabOff).Hang(0, 0).At(40, 36).Size(320, 84);
    restore.OnClick(Ref(window->Get<ChainOfferClaims>()), &ChainOfferClaims::HandleRestorePurchase);
    window->restoreButton = restore.Object();

    auto confetti = frame.Box("Confetti").Size(1200, 400).Add<UiParticles>();
    confetti->sprite = Sprite::Find("icons/star");
    confetti->count = 70;
    confetti->duration = 1;
    confetti->burst = {300, 800};
    confetti->usesRealTime = true;
    window->completionParticles = confetti;
    screen.Hidden();
}

}  // namespace

void AddChainOffers(Ref<SceneObject> controllers) {
    auto chain = controllers->GetInChildren<ChainOfferController>(SceneObject::Inactive::Included);
    auto match = controllers->GetInChildren<MainMenuController>(SceneObject::Inactive::Included);
    if (chain->availableConfigs.empty()) chain->availableConfigs = LoadChainOffers();
    for (const auto& config : chain->availableConfigs) {
        const Dress dress = Dress::Of(*config);
        const std::string token = config->tokenIcon.empty() ? "icons/star" : config->tokenIcon;
        config->backgroundPrefab = MakeBackground(dress);
        config->bannerPrefab =
            MakeBanner(dress, config->progressBarTokenIcon.empty() ? token : config->progressBarTokenIcon);
        config->stepItemPrefab = MakeStep(dress, token);
    }

    auto bar = match->mainMenuUI->GetInChildren<TopBarPanel>(SceneObject::Inactive::Included);
    auto layer = On(controllers, MenuLayer::Event).Box("ChainOffer").Fill();
    auto window = layer.Add<ChainOfferPopUp>();
    window->popUp = layer.Add<PopUp>();
    layer.Add<ChainOfferAnimator>();
    layer.Add<ChainOfferTokenBar>();
    auto claims = layer.Add<ChainOfferClaims>();
    claims->claimCurrencyParticleWaitMultiplier = 0.25f;
    claims->claimTokenParticleHoldMultiplier = 0.4f;
    window->cellSize = stepSize;
    window->spacing = stepSpacing;
    window->mainMenuWildCardHider = bar->Get<MainMenuWildCardHider>();
    AddWindow(layer, window);
    // Offers don't come up over it.
    controllers->GetInChildren<PopUpController>(SceneObject::Inactive::Included)->otherPopUps.push_back(window->popUp);
}
