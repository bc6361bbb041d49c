#include "scenes/store/offer_pop_ups.h"

#include "core/game_settings.h"
#include "engine/base/format.h"
#include "engine/ui/layout.h"
#include "home/progression/menu_panel.h"
#include "home/result/timed_offer_pop_up.h"
#include "home/store/iap/iap_ui_items.h"
#include "home/store/offers/iap_offers_controller.h"
#include "home/store/offers/offer_pop_up.h"
#include "home/store/offers/pop_up_controller.h"
#include "home/store/offers/prize_display_element.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "home/workshop/editor/castle_panel.h"
#include "scenes/kit/currency_icon.h"
#include "scenes/kit/find.h"
#include "scenes/kit/window.h"
#include "scenes/menu/layers.h"
#include "scenes/progression/pieces.h"
#include "ui/format_number.h"
#include "ui/motion/infinite_pulse.h"

using namespace Tessaro::Internal::IAP;

namespace {

constexpr Vec2 prizeSize{190, 236};

// One of the windows while it is being built.
struct Offer {
    Ui plate;
    Ref<OfferPopUp> popUp;
    Ref<IAPUIItem> tile;
};

void AddPicture(Ui plate, const char* picture) {
    auto place = plate.Box("Picture").At(-410, -10).Size(10, 10);
    auto rays = place.Picture("battle/rays").Size(620, 620).Colour(Palette::Coins.WithAlpha(0.55f)).Untouchable();
    rays.Spin(14);
    auto image = place.Picture(picture).Size(380, 380).Untouchable();
    image->SetAspect(ImageView::Aspect::Whole);
    image.Add<InfinitePulse>()->pulseScale = 1.04f;
}

template <class Tile>
Offer MakeOffer(Ui layer, const char* name, const char* picture, const std::string& words) {
    auto [plate, popUp] = AddPopUp<OfferPopUp>(layer, name, {1360, 800});
    plate.Title(Words(std::string("offer_") + name)).Shrink(22);
    AddPicture(plate, picture);
    plate.Text(words, 42).At(240, 206).Size(820, 100).Shrink(22);

    auto tile = plate.Add<Tile>();
    auto pay = plate.Button("", Look::Price).Hang(0.5f, 0).At(240, 44).Size(440, 148);
    tile->purchasePriceText = pay.Text("", 68).Fill(30, 22, 30, 6);
    tile->purchaseButton = pay->template Get<Tessaro::Button>();
    pay.Add<InfinitePulse>()->pulseScale = 1.04f;
    popUp->tile = tile;
    return {plate, popUp, tile};
}

Made<UiRect> AddPrizes(Ui plate, float y = -16, float spacing = 14) {
    auto row = plate.Box("Prizes").At(240, y).Size(840, prizeSize.y);
    auto line = row.Add<LineLayout>();
    line->spacing = spacing;
    line->alignment = {0.5f, 0.5f};
    return row;
}

Ref<PrizeDisplayElement> AddPrize(Ui row, const char* picture) {
    auto card = row.Panel(picture, Look::Card).Size(prizeSize.x, prizeSize.y).Untouchable();
    card.Picture(picture).At(0, 30).Size(130, 130).Untouchable();
    auto prize = card.Add<PrizeDisplayElement>();
    prize->amountText = card.Text("", 50).Hang(0.5f, 0).At(0, 16).Size(170, 64).Shrink(22);
    return prize;
}

void AddUnitPrizes(Ui row) {
    for (int i = 0; i < 4; ++i) {
        auto card = row.Panel("Unit", Look::Common).Size(prizeSize.x, prizeSize.y).Untouchable();
        auto prize = card.Add<PrizeDisplayElement>();
        prize->menuUnitItem = card.Add<MenuUnitItem>();
        prize->menuUnitItem->unitBackground = card->Get<Tessaro::Background>();
        prize->menuUnitItem->unitImage = ProgressionPieces::AddPortrait(card.Box("Frame").Fill(10, 60, 10, 12), 0);
        prize->amountText = card.Text("", 50).Hang(0.5f, 0).At(0, 10).Size(170, 64).Shrink(22);
    }
}

// The time that the offer still stands, in the menu and in its window.
void AddLossTimer(const Offer& window, Ui menu, const Ref<PopUpController>& offers) {
    auto place = menu.Box("LossOffer").Hang(0, 1).At(226, -412).Size(176, 196);
    auto timer = place.Add<TimedOfferPopUp>();
    auto button = place.Button("", Look::Special).Fill().OnClick(offers, &PopUpController::OpenLoseOfferFromButton);
    button.Picture("offers/loss").Hang(0.5f, 1).At(0, -8).Size(128, 128).Untouchable();
    timer->buttonTimerText = button.Text("", 34).Hang(0.5f, 0).At(0, 14).Size(160, 46).Shrink(22);
    timer->lossOfferButton = button.Object();
    timer->lossOfferPopUp = window.popUp;
    auto clock = window.plate.Panel("Time", Look::Inset).Hang(0, 0).At(110, 60).Size(330, 84).Untouchable();
    clock.Picture("icons/clock").Hang(0, 0.5f).At(-24, 2).Size(100, 100).Untouchable();
    timer->popUpTimerText = clock.Text("", 46).Fill(80, 2, 16, 4).Shrink(22);
}

// What the windows are built into.
struct Place {
    Ui layer;
    Ref<PopUpController> offers;
    Ref<IAP_OffersController> contents;
};

// None when nobody sells the product.
template <class Tile>
std::optional<Offer> AddOffer(const Place& to, const std::string& id, const char* name, const char* picture,
                              const std::string& words) {
    const auto item = IAPItemDataSO::FindProduct(id);
    if (!item) return {};
    Offer window = MakeOffer<Tile>(to.layer, name, picture, words);
    window.tile->itemDataSO = item;
    to.offers->offers.push_back({id, window.popUp, {}});
    return window;
}

void AddSpecialOffer(const Place& to) {
    auto window = AddOffer<NoneConsumableIAPUIItem>(to, PopUpController::SpecialOfferPopupId, "special",
                                                    "offers/special", Words("offer_special_words"));
    if (!window) return;
    auto units = AddPrizes(window->plate, 32);
    AddUnitPrizes(units);
    auto amounts = AddPrizes(window->plate, -138, 36);
    for (const auto& reward : window->tile->itemDataSO->rewards)
        if (auto currency = dynamic_cast<CurrencyRewardData*>(reward.get()))
            window->tile->rewardsAmountText.push_back(
                ProgressionPieces::AddAmount(amounts, IconOf(currency->currencyType), {}, 230));
    window->tile->showCardRewardsPanel = true;
    to.contents->specialOfferPopUpCardsParent = units.Object();
    to.offers->offers.back().fill = [contents = to.contents] { contents->PopulateSpecialCardsInPopUp(); };
}

void AddUltimateUnits(const Place& to) {
    auto window = AddOffer<NoneConsumableIAPUIItem>(to, PopUpController::UltimatePackId, "ultimate", "offers/ultimate",
                                                    Words("offer_ultimate_words"));
    if (!window) return;
    auto units = AddPrizes(window->plate);
    AddUnitPrizes(units);
    window->tile->showCardRewardsPanel = true;
    to.offers->offers.back().fill = [contents = to.contents, row = units.Object()] {
        contents->PopulateCards(contents->cardValuePairsUltimateUnitPack, row);
    };
}

// It pays out what the forge has kept for its owner.
void AddForgePass(const Place& to, bool isTemporary) {
    const auto id = isTemporary ? PopUpController::ForgePassTemporaryPopupId : PopUpController::ForgePassPopupId;
    const auto words = isTemporary
                           ? Format(Words("forgePass_offer_days"), Ravelok::ForgeFeatures::GetConfig()->passDayDuration)
                           : Words("forgePass_offer");
    auto window = isTemporary ? AddOffer<ForgePassIAPUIItem>(to, id, "pass", "shop/forge_pass", words)
                              : AddOffer<NoneConsumableIAPUIItem>(to, id, "pass", "shop/forge_pass", words);
    if (!window) return;
    auto row = AddPrizes(window->plate, -46);
    for (const char* picture : {"icons/coin", "icons/wood", "icons/gem", "effects/card"}) AddPrize(row, picture);
    window->tile->showCardRewardsPanel = true;
    window->tile->delayAfterBuy = 1.2f;
    const auto line = window->plate.Text("", 38).At(240, 120).Size(800, 60).Colour(Palette::Coins).Shrink(22);
    (isTemporary ? to.contents->tierTextForgePassTemporary : to.contents->tierTextForgePass) = line;
    (isTemporary ? to.contents->forgePassTemporaryPopUpCardsParent : to.contents->forgePassPopUpCardsParent) =
        row.Object();

    // Who has nothing in the bank sees what the pass will do.
    auto future = AddPrizes(window->plate, -30);
    const auto times = FormatNumber::Decimal(Ravelok::ForgeFeatures::GetConfig()->passRewardMultiplier) + "x";
    for (const char* picture : {"icons/coin", "icons/wood", "icons/gem"}) AddPrize(future, picture)->ShowAmount(times);
    to.offers->offers.back().fill = [=, contents = to.contents, banked = row.Object(), hopes = future.Object()] {
        contents->PopulateForgePassCardsInPopUp(isTemporary);
        const bool isEmpty = std::ranges::none_of(banked->Children(), [](auto& prize) { return prize->IsActive(); });
        line->Object()->SetActive(!isEmpty);
        hopes->SetActive(isEmpty);
    };
}

void AddNoVideos(const Place& to, const char* id, const std::string& words) {
    auto window = AddOffer<RemoveAdsIAPUIItem>(to, id, "noVideos", "shop/no_videos", words);
    if (!window) return;
    auto row = AddPrizes(window->plate);
    for (const char* picture : {"icons/gift", "icons/clock", "icons/upgrade"}) {
        auto card = row.Panel(picture, Look::Card).Size(prizeSize.x, prizeSize.x).Untouchable();
        card.Picture(picture).At(0, 6).Size(130, 130).Untouchable();
        card.Picture("icons/tick").Hang(1, 0).At(12, -8).Size(80, 80).Untouchable();
    }
}

// Currencies and nothing else.
template <class Tile>
std::optional<Offer> AddSupplies(const Place& to, const std::string& id, const char* name, const char* picture) {
    auto window = AddOffer<Tile>(to, id, name, picture, Words(Format("offer_{0}_words", name)));
    if (!window) return {};
    auto row = AddPrizes(window->plate);
    for (const auto& reward : window->tile->itemDataSO->rewards)
        if (auto currency = dynamic_cast<CurrencyRewardData*>(reward.get()))
            window->tile->rewardsAmountText.push_back(AddPrize(row, IconOf(currency->currencyType))->amountText);
    return window;
}

}  // namespace

void AddOfferPopUps(Ref<SceneObject> controllers) {
    const auto offers = Find<PopUpController>(controllers);
    const Place place{On(controllers, MenuLayer::Offers), offers, Find<IAP_OffersController>(controllers)};
    AddSpecialOffer(place);
    AddForgePass(place, false);
    AddForgePass(place, true);
    AddNoVideos(place, PopUpController::NoRVPopupId, Words("offer_noVideos_words"));
    AddNoVideos(place, PopUpController::NoRVTemporaryPopupId,
                Format(Words("offer_noVideos_days"), Ravelok::NoRVsFeatures::GetConfig()->passDayDuration));
    if (auto pack =
            AddSupplies<NoneConsumableIAPUIItem>(place, "ravelok.resources.pack", "resources", "shop/resources")) {
        // It comes to help whoever runs out of wood while building.
        const auto castle = Find<CastlePanel>(On(controllers, MenuLayer::Castle).Object());
        castle->popUpResources = pack->popUp;
        pack->tile->OnPurchaseCompleteEvent.Add(castle, [castle](bool isPaid) {
            if (isPaid) castle->ClosePopUpOutOfResources();
        });
        Find<CastleBuildingController>(controllers)->resourcesPopUps = {pack->popUp->Object()};
        place.contents->resourcesPackPopUpCardsParent = pack->plate.Object()->Child("Prizes");
    }
    AddUltimateUnits(place);
    auto menu = Find<MenuPanel>(On(controllers, MenuLayer::Menu).Object());
    if (auto loss = AddSupplies<IAPUIItem>(place, offers->losePopupId, "loss", "offers/loss"))
        AddLossTimer(*loss, Ui(menu->Object()), offers);
    offers->showEveryN = 3;
    offers->prioritizedPopupId = PopUpController::SpecialOfferPopupId;
    offers->prioritizedPickChance = 0.5f;
}
