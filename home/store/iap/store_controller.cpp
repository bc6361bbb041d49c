#include "home/store/iap/store_controller.h"

#include <algorithm>
#include <array>

#include "core/game_settings.h"
#include "core/localization/localization.h"
#include "core/save/save_controller.h"
#include "engine/object/show.h"
#include "field/bots/human_like_purchase_boost_tracker.h"
#include "home/progression/cashier.h"
#include "home/result/card_rewards_panel.h"
#include "home/shell/agenda.h"
#include "home/shell/main_menu_wild_card_hider.h"
#include "home/shell/particle_image_controller.h"
#include "home/shell/top_bar_panel_iap.h"
#include "home/store/chain_offer/chain_offer_controller.h"
#include "home/store/iap/forge_pass_store_controller.h"
#include "home/store/iap/no_rv_store_controller.h"
#include "home/store/iap/resources_pack_store_controller.h"
#include "home/store/offers/rv_button.h"
#include "home/store/offers/starter_pack_controller.h"
#include "home/store/piggy_bank/piggy_bank_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/career/game_controller.h"
#include "player/career/profile_info_controller.h"
#include "player/purse/currency_controller.h"
#include "sdk/network_date_time.h"
#include "ui/button.h"
#include "ui/kit/background.h"
#include "ui/kit/background_style.h"
#include "ui/motion/text_popup.h"
#include "ui/panel_controller.h"

using Mistvale::NetworkDateTime;

namespace Tessaro::Internal::IAP {

namespace {

constexpr const char* lastDayKey = "ShopLastOpenedOnDay";
constexpr float secondsToClose = 0.2f;
constexpr float dollarsPerGem = 0.005f;

// The names under which rewards fly to their counters, by currency.
constexpr std::array flightNames{"STORE_COIN", "STORE_WOOD", "STORE_GEM", "STORE_WILDCARD"};
constexpr std::array pieces{&StoreController::Bursts::coins, &StoreController::Bursts::wood,
                            &StoreController::Bursts::crystals, &StoreController::Bursts::wildCards};

template <class T>
void Save(const char* key, const T& value) {
    SaveController::Instance()->Save(key, false, value);
}

}  // namespace

void StoreController::OnInitialized() {
    LoadSaveData();
    auto arenas = ArenaProgressionController::Instance();
    const bool isNewPlayer = arenas && arenas->GetCurrentArenaIndex() <= 0;
    isLocked = isNewPlayer && !Ravelok::IAPStore::GetConfig()->forceStoreUnlockedAtStart;
    if (isLocked) LockShop();
    Show(holder, false);
    ResolveStoreNotificationDot();
    if (auto currencies = CurrencyController::Instance())
        currencies->priceRefresh.Add(this, &StoreController::ResolveStoreNotificationDot);
    ForEachTile([](UIItem& tile) { tile.SetData(); });
    UpdateUIItems();
}

void StoreController::LoadSaveData() {
    auto save = SaveController::Instance();
    purchases = save->Load<std::vector<IAPItemData>>(IAPItemData::SaveKey, false);
    lastOpenedOn = save->Load<DateTime>(lastDayKey, false);
}

void StoreController::LockShop() {
    if (shopLockedButtonOverlay) {
        shopLockedButtonOverlay->SetActive(true);
        if (auto button = shopLockedButtonOverlay->Parent()->Get<Button>()) button->isInteractable = false;
    }
    if (auto offer = GetShopPart(ShopPartType::SpecialOfferPart)) Show(offer->rt, false);
    Show(marketNavButton, false);
}

template <class Call>
void StoreController::ForEachTile(Call call) const {
    for (const Category& category : categories)
        for (const auto& tile : category.items)
            if (tile) call(*tile);
}

// Purchases.

void StoreController::AddIAPItemData(const IAPItemData& purchase) {
    // However often it was bought before, it is over for now.
    if (purchase.productID == "ravelok.loss.offer") {
        Save("LossOfferCooldownStartUtc", NetworkDateTime::Now());
        Save("DateLossOfferShown", DateTime());
    }
    if (std::ranges::count(purchases, purchase.productID, &IAPItemData::productID)) return;
    purchases.push_back(purchase);
    Save(IAPItemData::SaveKey, purchases);
    // Some bring a portrait.
    if (auto profile = ProfileInfoController::Instance()) profile->CheckForNewProfileIconUnlocks();
}

bool StoreController::DidPurchaseItem(const std::string& productID) const {
    auto found = std::ranges::find(purchases, productID, &IAPItemData::productID);
    return found != purchases.end() && found->hasValidTransaction;
}

bool StoreController::IsPayer() const { return std::ranges::any_of(purchases, &IAPItemData::hasValidTransaction); }

bool StoreController::IsTemporaryNoRVBought() const {
    auto videos = NoRV_StoreController::Instance();
    return videos && videos->IsActiveTemporary();
}

bool StoreController::NoRVOwned() const {
    auto videos = NoRV_StoreController::Instance();
    return videos && videos->IsRVTemporary() ? IsTemporaryNoRVBought() : IsPermanentNoRVBought();
}

std::shared_ptr<IAPItemDataSO> StoreController::GetIAPData(const std::string& productId) const {
    std::shared_ptr<IAPItemDataSO> found;
    ForEachTile([&](const UIItem& tile) {
        auto item = std::dynamic_pointer_cast<IAPItemDataSO>(tile.itemDataSO);
        if (!found && item && item->productID == productId) found = item;
    });
    return found;
}

void StoreController::OnPurchaseSuccess(const std::string& productId) {
    auto item = GetIAPData(productId);
    // Some things are only sold in pop-ups.
    if (!item) item = IAPItemDataSO::FindProduct(productId);
    if (!item) return;
    AddIAPItemData(IAPItemData::Now(productId));
    item->rewards.empty() ? HandOverByFeature(productId) : HandOver(*item);
    UpdateUIItems();
}

void StoreController::HandOver(const IAPItemDataSO& item) {
    auto cards = CardRewardsPanel::Instance;
    if (cards) cards->SetData({});  // those of an earlier purchase
    for (const auto& reward : item.rewards) reward->GrantReward(nullptr);
    if (cards && cards->hasAnyCards) Start(ShowCards(cards->lastCards, cards->lastWildCards));
}

// These hand out their own.
void StoreController::HandOverByFeature(const std::string& productId) {
    auto pack = StarterPackController::Instance;
    if (productId == StarterPackController::ProductId && pack) pack->Restore();
    if (auto bank = PiggyBankController::Instance()) bank->Restore(productId);
    if (auto chain = ChainOfferController::Instance()) chain->Restore(productId);
}

// Whoever collects it in the settings sees them when back in the menu, each purchase by itself.
Routine StoreController::ShowCards(std::vector<CardValuePair> cards, int wildCards) {
    const Agenda::Turn turn(Due::Chests);
    co_await turn.Come();
    CardRewardsPanel::Instance->SetData(cards, wildCards);
    PanelController::Instance()->OpenSinglePanel(CardRewardsPanel::Instance);
}

// Currencies.

void StoreController::HandOver(const CurrencyRewardData& reward, Ref<SceneObject> from) {
    const int amount = reward.GetAmount();
    const CurrencyType type = reward.currencyType;
    const std::string name = flightNames.at(size_t(type));
    Cashier::Hand(Reward::Of(type, amount), {reward.placementType, name});
    if (amount != 0) Fly(type, name, from);
    UpdateUIItems();
}

void StoreController::Fly(CurrencyType type, const std::string& name, Ref<SceneObject> from) {
    auto burst = (shopOpened ? inShop : inPopUps).*pieces.at(size_t(type));
    auto flights = ParticleImageController::Instance();
    if (!burst || !flights) return CurrencyController::Instance()->UpdateShown(type, name);
    // Coins from a pop-up come out of its middle.
    const bool staysInPlace = type == CurrencyType::Coin && !shopOpened;
    if (from && !staysInPlace) burst->Place().SetPosition(from->transform.Position());
    Ref<MainMenuWildCardHider> hider;
    if (type == CurrencyType::WildCard && !shopOpened && burst->target)
        hider = burst->target->GetInParents<MainMenuWildCardHider>();
    flights->PlayCurrency(burst, type, name, hider);
}

bool StoreController::PayFor(const CurrencyPurchaseItemDataSO& item) {
    const PlacementType reason = item.rewards.empty() ? PlacementType::None : item.rewards.front()->placementType;
    if (!CurrencyController::Instance()->Pay(item.Cost(), reason)) return false;
    auto opponents = Ravelok::HumanLikeBots::HumanLikePurchaseBoostTracker::Instance();
    if (item.Currency() == CurrencyType::Gems && opponents)
        opponents->OnGemPurchase(float(item.price), float(item.price) * dollarsPerGem);
    UpdateUIItems();
    return true;
}

// The screen.

void StoreController::UpdateUIItems() {
    ForEachTile([](UIItem& tile) { tile.UpdateUIData(); });
    onBelongingsChanged();
}

void StoreController::OpenShop() {
    shopOpened = true;
    if (auto videos = NoRV_StoreController::Instance()) videos->OnStoreOpen();
    if (auto forge = ForgePassStoreController::Instance()) forge->UpdateUI();
    if (auto pack = ResourcesPack_StoreController::Instance()) pack->CheckForRefresh();
    for (const auto& button : rvButtons) button->Show();
    Show(holder, true);
    PanelController::Instance()->SetActivePanels({typeid(TopBarPanelIAP)});

    ShopSectionType section = defaultSectionWhenOpenStore;
    if (std::exchange(shouldScrollToElement, false)) section = targetShopSection;
    if (std::exchange(cameFromMarketSection, false)) section = ShopSectionType::Market;
    OpenSection(section);
    UpdateUIItems();
    UpdateShopOpenedOnDay();
}

void StoreController::UpdateShopOpenedOnDay() {
    if (WasShopOpenedToday()) return;
    lastOpenedOn = NetworkDateTime::Now().Date();
    Save(lastDayKey, lastOpenedOn);
}

bool StoreController::WasShopOpenedToday() const { return lastOpenedOn >= NetworkDateTime::Now().Date(); }

void StoreController::CloseShop(bool comesBackToMarket) {
    cameFromMarketSection = comesBackToMarket;
    shopOpened = false;
    if (!comesBackToMarket)
        if (auto currencies = CurrencyController::Instance()) currencies->UpdateAllShownToActual();
    Show(holder, false);
    if (auto panels = PanelController::Instance()) panels->CloseSinglePanel<TopBarPanelIAP>(secondsToClose);
    Show(blocker, false);
}

// Until then a second tap would buy another one.
void StoreController::CloseShopWithDelay(bool comesBackToMarket) {
    Show(blocker, true);
    After(secondsToClose, [this, comesBackToMarket] { CloseShop(comesBackToMarket); });
}

void StoreController::OpenSection(ShopSectionType type) {
    currentOpenedTabInStoreInd = int(type);
    // Who has looked knows it.
    if (currentOpenedTabInStoreInd == 0 && !storeNotificationDots.empty()) Show(storeNotificationDots[0], false);
    if (type == ShopSectionType::Currnecy) CurrencyController::Instance()->priceRefresh();
    for (const ShopSection& section : sections) {
        const bool isOpen = section.sectionType == type;
        Show(section.parentScrollView, isOpen);
        auto style = isOpen ? section.activeBackgroundStyle : section.notActiveBackgroundStyle;
        if (style && section.navigationButtonHolder)
            section.navigationButtonHolder->Get<Background>()->SetStyle(*style);
    }
}

void StoreController::OpenSectionFromNavbar(int sectionIndex) { OpenSection(ShopSectionType(sectionIndex)); }

const ShopPart* StoreController::GetShopPart(ShopPartType type) const {
    auto found = std::ranges::find(shopParts, type, &ShopPart::shopPartType);
    return found == shopParts.end() ? nullptr : &*found;
}

Ref<ScrollView> StoreController::GetScrollView(ShopSectionType type) const {
    auto found = std::ranges::find(sections, type, &ShopSection::sectionType);
    return found == sections.end() ? nullptr : found->scrollView;
}

// The first tab's dot is left alone while that tab is open.
void StoreController::ResolveStoreNotificationDot() {
    auto game = GameController::Instance();
    const bool isShown = game && game->GetGameAmount() > 2;
    for (size_t i = currentOpenedTabInStoreInd == 0 ? 1 : 0; i < storeNotificationDots.size(); ++i)
        Show(storeNotificationDots[i], isShown);
}

void StoreController::ShowShopLockedPopUp() {
    if (!textPopUpPrefab) return;
    auto message = Instantiate(textPopUpPrefab, shopLockedTextPopUpParent);
    message->transform.SetLocalPosition({});
    message->Get<TextPopup>()->lockedMessage = Quillon::Distribution::Localization::GetTranslation("shop_locked");
}

}  // namespace Tessaro::Internal::IAP
