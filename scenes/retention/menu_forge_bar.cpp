#include "scenes/retention/menu_forge_bar.h"

#include "home/progression/cards/simple_reward_items.h"
#include "home/retention/forge/forge_hand_out.h"
#include "home/retention/forge/forge_offer_handler.h"
#include "home/retention/forge/forge_pass_timer_presenter.h"
#include "home/retention/forge/menu_forge_progress_tracker.h"

namespace {

Ref<SimpleMenuUtilityItem> AddUtility(Ui parent, float size) {
    auto box = parent.Box("Unlock").Size(size, size);
    auto item = box.Add<SimpleMenuUtilityItem>();
    auto picture = box.Picture("icons/gift").Fill().Untouchable();
    picture->SetAspect(ImageView::Aspect::Whole);
    item->utilityImage = picture;
    return item;
}

Ref<UiParticles> AddFlight(Ui parent, const char* picture, int count) {
    auto burst = parent.Box(picture).Size(10, 10).Add<UiParticles>();
    burst->sprite = Sprite::Find(picture);
    burst->count = count;
    return burst;
}

void AddNextReward(Ui card, const Ref<MenuForgeProgressTracker>& forge) {
    auto place = card.Box("Next").Hang(1, 0.5f).At(-18, 0).Size(190, 160);
    forge->unlockCloudGO =
        place.Picture("battle/rays").Size(260, 260).Colour(Palette::Coins.WithAlpha(0.8f)).Untouchable().Object();
    auto offer = place.Box("Offer").Size(180, 150);
    forge->offerRect = offer;
    forge->normalUnlockY = {4, 0};
    auto picture = offer.Picture("icons/coin").At(0, 22).Size(104, 104).Untouchable();
    picture->SetAspect(ImageView::Aspect::Whole);
    forge->rewardImage = picture;
    forge->rewardAmountField = offer.Text("", 38).Hang(0.5f, 0).At(0, 0).Size(180, 50);
    forge->helperItemRewardItem = AddUtility(offer, 132);
    forge->wheelRewardItem = AddUtility(offer, 132);
    forge->twoChestRewards = offer.Box("TwoChests").Hidden().Object();
    forge->coinPI = AddFlight(offer, "icons/coin", 10);
    forge->woodPI = AddFlight(offer, "icons/wood", 10);
    forge->gemPI = AddFlight(offer, "icons/gem", 6);
}

void AddNextUnlock(Ui card, const Ref<MenuForgeProgressTracker>& forge) {
    auto line = card.Box("NextUnlock").Hang(0, 1).At(164, -4).Size(230, 78);
    forge->nextUnlockGO = line.Object();
    forge->nextUnlockDescriptionField = line.Text("", 40).Hang(0, 0.5f).Size(146, 56).Align(1).Shrink(22);
    const auto small = [&] {
        auto item = AddUtility(line, 78);
        item->Get<UiRect>()->SetAnchoredPosition({76, 0});
        return item;
    };
    forge->helperItemNewUnlockRewardItem = small();
    forge->wheelNewUnlockRewardItem = small();
    forge->nextRewardText = line.Text(Words("forge_reward"), 30).Hidden().Object();
}

void AddPassTimer(Ui card, const Ref<MenuForgeProgressTracker>& forge) {
    auto timer = card.Panel("Timer", Look::Inset).Hang(0, 1).At(400, 30).Size(244, 56).Untouchable();
    timer.Picture("forge/pass").Hang(0, 0.5f).At(-18, 0).Size(84, 68).Untouchable();
    forge->temporaryTimerRect = timer->Get<UiRect>();
    forge->timerPosX = {180, 400};
    auto presenter = card.Add<ForgePassTimerPresenter>();
    presenter->temporaryPassInfo = timer.Object();
    presenter->passExpiresField = timer.Text("", 32).Fill(72, 0, 16, 0).Shrink(20);
}

Ref<SceneObject> AddOffer(Ui menu) {
    auto badge = menu.Box("ForgeOffer").Hang(0.5f, 0).At(260, 222).Size(300, 110).Hidden();
    auto offer = badge.Add<ForgeOfferHandler>();
    auto icon = badge.Panel("Icon", Look::Special).Size(150, 110);
    icon.Picture("forge/pass").Size(116, 92).At(0, 4).Untouchable();
    auto best = badge.Panel("Best", Look::Legendary).Size(300, 100);
    best.Text(Words("forgePass_best"), 40).Fill(14, 12, 14, 4).Shrink(22);
    for (Ui face : {Ui(icon.Object()), Ui(best.Object())})
        face.As<::Button>().OnClick(offer, &ForgeOfferHandler::NavigateToForgeSectionInShop);
    offer->icon = icon.Object();
    offer->bestOffer = best.Object();
    return badge.Object();
}

}  // namespace

void AddMenuForgeBar(Ui menu) {
    auto card = menu.Panel("Forge", Look::Card).Hang(0.5f, 0).At(5, 36).Size(760, 170);
    auto forge = card.Add<MenuForgeProgressTracker>();
    card.As<::Button>().OnClick(forge, &MenuForgeProgressTracker::OpenForgePanel);
    forge->forgePassBackground = card.Panel("Pass", Look::Legendary).Fill().Untouchable().Object();

    auto icon = card.Picture("forge/anvil").Hang(0, 0.5f).At(18, 10).Size(136, 136).Untouchable();
    forge->forgeIcon = icon.Object();
    auto alert = card.Panel("PassFull", Look::Danger).Hang(0, 0.5f).At(16, 8).Size(140, 130);
    alert.As<::Button>().OnClick(forge, &MenuForgeProgressTracker::OpenForgePassRewardLimitAlertPopup);
    alert.Picture("forge/pass").Size(100, 80).At(0, 22).Untouchable();
    forge->forgePassRewardLimitAlert = alert.Object();
    forge->forgePassRewardLimitSliderTextField = alert.Text("", 34).Hang(0.5f, 0).At(0, 10).Size(130, 44);

    auto bar = card.Bar().Hang(0, 0).At(166, 26).Size(370, 62);
    forge->progressSlider = bar;
    forge->progressField = bar.Text("", 36).Fill(50, 0, 10, 0);
    auto badge = bar.Picture("forge/level_on").Hang(0, 0.5f).At(-38, 0).Size(92, 88).Untouchable();
    forge->currentForgeLevelField = badge.Text("", 40).At(0, 2).Size(70, 54);
    AddNextUnlock(card, forge);
    AddNextReward(card, forge);
    AddPassTimer(card, forge);

    forge->expPI = AddFlight(menu, "forge/star_on", 1);
    forge->expPI->target = badge->Get<UiRect>();
    forge->expPI->life = {0.35f, 0.35f};
    forge->expPI->onArrived.Add(forge, &MenuForgeProgressTracker::OnAnyParticleFinished);

    auto handOut = menu.Add<ForgeHandOut>();
    handOut->tracker = forge;
    handOut->forgeOffer = AddOffer(menu);
}
