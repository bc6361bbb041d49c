#include "scenes/store/starter_pack_screen.h"

#include "engine/base/letters.h"
#include "engine/data/assets.h"
#include "home/progression/menu_panel.h"
#include "home/store/offers/pop_up_controller.h"
#include "home/store/offers/starter_pack_controller.h"
#include "home/store/offers/starter_pack_popup.h"
#include "scenes/kit/currency_icon.h"
#include "scenes/kit/find.h"
#include "scenes/menu/layers.h"
#include "scenes/progression/pieces.h"
#include "ui/format_number.h"
#include "ui/motion/infinite_pulse.h"
#include "ui/panel_controller.h"

namespace {

constexpr Vec2 daySize{290, 504};

void AddRays(Ui place, float size, float alpha) {
    auto rays = place.Picture("battle/rays").Size(size, size).Colour(Palette::Coins.WithAlpha(alpha)).Untouchable();
    rays.Spin(12);
}

void AddReward(Ui card, const StarterPackRewardData& reward, float y) {
    auto place = card.Box("Reward").Hang(0.5f, 1).At(0, y).Size(240, 166);
    if (reward.unitId.empty()) {
        place.Picture(IconOf(reward.currencyType)).At(0, 22).Size(130, 130).Untouchable();
    } else {
        auto frame = place.Panel("Unit", Look::Uncommon).At(0, 22).Size(136, 132).Untouchable();
        ProgressionPieces::AddPortrait(frame, 8)->SetSprite(Sprite::Find("portraits/" + ToLower(reward.unitId)));
    }
    const std::string amount = FormatNumber::Format(reward.amount);
    place.Text(reward.unitId.empty() ? amount : amount + "x", 48).Hang(0.5f, 0).At(0, -6).Size(230, 60);
}

// What the day brings, and the button that takes it.
Ref<StarterPackRewardItem> AddDay(Ui window, const StarterPackRewardSO& gift) {
    auto card = window.Panel("Day", gift.day == 0 ? Look::Legendary : Look::Rare)
                    .At(-60 + float(gift.day) * (daySize.x + 24), 18)
                    .Size(daySize.x, daySize.y);
    card.Untouchable();
    float y = -18;
    for (const StarterPackRewardData& reward : gift.rewards) {
        AddReward(card, reward, y);
        y -= 174;
    }
    auto item = card.Add<StarterPackRewardItem>();
    item->day = gift.day;
    auto claim = card.Button("", Look::Primary).Hang(0.5f, 0).At(0, 18).Size(250, 104);
    item->buttonText = claim.Text("", 44).Fill(16, 16, 16, 6).Shrink(22);
    item->claimButton = claim->Get<Tessaro::Button>();
    claim.OnClick(item, &StarterPackRewardItem::ClaimReward);
    return item;
}

void AddOffer(Ui layer, StarterPackController& pack) {
    auto [window, popUp] = AddPopUp(layer, "StarterPack", {1560, 880});
    window.At(0, -44);
    pack.popUp = popUp;
    window.Title(Words("starter_pack_title")).Shrink(22);

    auto stage = window.Box("Stage").At(-500, 40).Size(10, 10);
    AddRays(stage, 560, 0.5f);
    auto chest = stage.Picture("offers/starter").Size(440, 419).Untouchable();
    chest.Add<InfinitePulse>()->pulseScale = 1.04f;
    window.Text(Words("starter_pack_words"), 44).At(-500, -260).Size(460, 150).Shrink(22);

    auto contents = window.Add<StarterPackPopup>();
    for (const StarterPackRewardSO& gift : pack.config->days) contents->rewardItems.push_back(AddDay(window, gift));
    window.IconButton("play", Look::Secondary)
        .At(-146, 216)
        .Size(80, 80)
        .OnClick(contents, &StarterPackPopup::ShowPreview);
    auto pay = window.Button("", Look::Price).Hang(0.5f, 0).At(254, 36).Size(460, 146);
    contents->priceText = pay.Text("", 70).Fill(30, 24, 30, 6).Shrink(22);
    contents->purchaseButton = pay->Get<Tessaro::Button>();
    pay.OnClick(contents, &StarterPackPopup::Purchase);
    pay.Add<InfinitePulse>()->pulseScale = 1.04f;
}

// Points at the button from the left.
Ref<SceneObject> AddTip(Ui button) {
    auto bubble = button.Panel("Tip", Look::Bubble).At(-262, 10).Size(310, 96).Untouchable();
    bubble->Get<Tessaro::Background>()->Change([](Tessaro::BackgroundLook& l) {
        l.bubbleSide = Tessaro::BubbleSide::Right;
        l.bubblePosition = 18;
        l.bubbleWidth = 40;
        l.bubbleHeight = 8;
    });
    bubble.Text(Words("starter_pack_tip"), 40).Fill(20, 12, 20, 12).Shrink(20).Printed();
    bubble.Add<InfinitePulse>()->pulseScale = 1.04f;
    return bubble.Object();
}

void AddButton(Ui menu, MenuPanel& panel, Ref<StarterPackController> pack) {
    auto button = menu.Button("", Look::Special).Hang(1, 1).At(-222, -350).Size(176, 196);
    button.OnClick(pack, &StarterPackController::OpenStarterPack);
    button.Picture("offers/starter").Hang(0.5f, 1).At(0, -4).Size(140, 133).Untouchable();
    button.Text(Words("starter_pack_button"), 34).Hang(0.5f, 0).At(0, 14).Size(160, 46).Shrink(22);
    button.OnClick(Ref(&panel), &MenuPanel::OnStarterPackClick);
    panel.starterPackButton = button.Object();
    panel.starterPackTip = AddTip(button);
}

}  // namespace

void AddStarterPack(Ref<SceneObject> controllers) {
    auto pack = SceneObject::Create("StarterPack", controllers)->Add<StarterPackController>();
    pack->config = Assets<StarterPackConfig>::Load("config/starter_pack");
    if (!pack->config) return;
    AddOffer(On(controllers, MenuLayer::StarterPack), *pack);
    Find<PopUpController>(controllers)->otherPopUps.push_back(pack->popUp);
    auto menu = Find<MenuPanel>(On(controllers, MenuLayer::Menu).Object());
    AddButton(Ui(menu->Object()), *menu, pack);
}
