#include "home/store/offers/starter_pack_controller.h"

#include <algorithm>

#include "core/global_events.h"
#include "core/save/save_controller.h"
#include "engine/base/log.h"
#include "home/progression/menu_panel.h"
#include "home/result/card_rewards_panel.h"
#include "home/start/mv_ab_test_controller.h"
#include "home/store/iap/mv_iap_controller.h"
#include "home/store/iap/store_controller.h"
#include "home/store/offers/pop_up_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "sdk/network_date_time.h"
#include "ui/panel_controller.h"
#include "ui/pop_up.h"

using namespace Tessaro::Internal::IAP;
using Mistvale::NetworkDateTime;

namespace {

constexpr const char* purchasedKey = "STARTER_PACK_PURCHASED";
constexpr const char* daysKey = "STARTER_PACK_REWARD_STATUS_LIST";
constexpr const char* seenKey = "STARTER_PACK_SEEN";
constexpr const char* lastLoginKey = "STARTER_PACK_LAST_LOGIN_DATE";
constexpr int battlesBeforeOffer = 3;

// As much as the window says, in every arena.
struct FixedRewardData : CurrencyRewardData {
    int GetAmount() const override { return amount; }
};

}  // namespace

void StarterPackController::OnWoken() {
    Instance = this;
    auto save = SaveController::Instance();
    isPurchased = save->Load<bool>(purchasedKey, false);
    isSeen = save->Load<bool>(seenKey, false);
    auto groups = MVABTestController::Instance();
    isActive = isPurchased || (groups && groups->GetStarterPackNeedShow() == MVABTestController::StarterPackGroup);
    days = save->Load<std::vector<StarterPackRewardStatus>>(daysKey, false);
    if (days.empty()) {
        days = {{0}, {1}, {2}};
        SaveDays();
    }
    BeginDay();
    GlobalEvents::OnDailyTimerReset.Add(this, &StarterPackController::BeginDay);
}

void StarterPackController::BeginDay() {
    if (isPurchased) UnlockNextDay();
    if (auto menu = MenuPanel::Instance) menu->InitStarterPackButton();
}

void StarterPackController::SetSeen(bool isNowSeen) {
    isSeen = isNowSeen;
    SaveController::Instance()->Save(seenKey, false, isSeen);
}

void StarterPackController::SaveDays() const { SaveController::Instance()->Save(daysKey, false, days); }

// Any other date is a new day. Days on which the player stayed away are not made up for.
void StarterPackController::UnlockNextDay() {
    auto save = SaveController::Instance();
    const DateTime now = NetworkDateTime::Now();
    if (now.Date() == save->Load<DateTime>(lastLoginKey, false).Date()) return;
    std::ranges::sort(days, {}, &StarterPackRewardStatus::day);
    const auto next = std::ranges::find(days, false, &StarterPackRewardStatus::unlocked);
    if (next != days.end()) {
        next->unlocked = true;
        SetSeen(false);
    }
    SaveDays();
    save->Save(lastLoginKey, false, now);
}

bool StarterPackController::AllClaimed() const {
    return isPurchased && std::ranges::all_of(days, &StarterPackRewardStatus::claimed);
}

// What was paid for stays within reach. Who has bought the larger offer needs no start any more.
bool StarterPackController::IsOffered() const {
    if (!isActive || CurrentArena() < 1 || AllClaimed()) return false;
    auto store = StoreController::Instance();
    return isPurchased || !store || !store->DidPurchaseItem(PopUpController::SpecialOfferPopupId);
}

void StarterPackController::OpenStarterPack() {
    if (popUp) popUp->Open();
}

bool StarterPackController::HasNews() const {
    return !isPurchased || std::ranges::any_of(days, [](const auto& day) { return day.unlocked && !day.claimed; });
}

bool StarterPackController::CheckShowPopup() {
    auto payments = MVIAPController::Instance();
    if (!isActive || !HasNews() || !payments || std::exchange(payments->StarterPackShown, true)) return false;
    if (GameController::Instance()->GetGameAmount() < battlesBeforeOffer) return false;
    if (IsOffered()) OpenStarterPack();
    return popUp && popUp->isOpen;
}

// Bought.

void StarterPackController::PurchasePack(std::function<void()> callback) {
    auto pack = IAPItemDataSO::FindProduct(ProductId);
    if (!pack) return;
    pack->Purchase([self = Ref(this), callback = std::move(callback)](bool isPaid) {
        if (!isPaid) return;
        // The scene may have begun anew meanwhile: what was paid comes all the same.
        if (!self) return Instance->OnPaid();
        self->OnPaid();
        callback();
    });
}

void StarterPackController::Restore() { OnPaid(); }

// An order may be reported twice; its rewards come once.
void StarterPackController::OnPaid() {
    auto save = SaveController::Instance();
    isPurchased = isActive = true;
    save->Save(purchasedKey, false, true);
    if (const auto* first = StatusOf(0); first && first->claimed) return;
    save->Save(lastLoginKey, false, NetworkDateTime::Now());
    ClaimReward(0);
}

// Handed out.

const StarterPackRewardSO* StarterPackController::GetRewardSO(int day) const {
    if (!config) return nullptr;
    const auto found = std::ranges::find(config->days, day, &StarterPackRewardSO::day);
    return found == config->days.end() ? nullptr : &*found;
}

StarterPackRewardStatus* StarterPackController::StatusOf(int day) {
    const auto found = std::ranges::find(days, day, &StarterPackRewardStatus::day);
    return found == days.end() ? nullptr : &*found;
}

void StarterPackController::ClaimReward(int day, Ref<SceneObject> card) {
    const StarterPackRewardSO* gift = GetRewardSO(day);
    if (!gift) return Log::Info("未找到奖励配置");
    if (!card && popUp) card = popUp->Object();
    for (const StarterPackRewardData& reward : gift->rewards) Grant(reward, card);
    if (auto* status = StatusOf(day)) status->claimed = status->unlocked = true;
    SaveDays();
    if (auto menu = MenuPanel::Instance) menu->InitStarterPackButton();
}

void StarterPackController::Grant(const StarterPackRewardData& reward, const Ref<SceneObject>& from) {
    if (!reward.unitId.empty()) return ClaimCard(reward);
    FixedRewardData currency;
    currency.currencyType = reward.currencyType;
    currency.amount = reward.amount;
    currency.placementType = PlacementType::Starter_Pack;
    currency.GrantReward(from);
}

void StarterPackController::ClaimCard(const StarterPackRewardData& reward) {
    if (auto card = CardController::Instance()->GetUnitCardData(reward.unitId)) HandUnits({{card, reward.amount}});
    After(1, [panel = CardRewardsPanel::Instance] {
        if (panel && panel->hasAnyCards) PanelController::Instance()->OpenSinglePanel(panel);
    });
}
