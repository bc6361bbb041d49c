#include "player/purse/currency_controller.h"

#include <algorithm>
#include <cstdlib>
#include <limits>
#include <set>

#include "core/save/save_controller.h"
#include "engine/base/wrapped.h"
#include "engine/ui/canvas.h"
#include "engine/ui/pointer.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/career/special_offer_wins_controller.h"
#include "player/career/win_lose_controller.h"
#include "player/reports/analytics_controller.h"
#include "ui/panel.h"

namespace {

constexpr std::array saveKeys{"Coins", "Wood", "Gems", "WildCards"};

// Purchases after which the next opponents are easier.
const std::set<PlacementType> autoWinPlacements{
    PlacementType::Store_Gems_1,  PlacementType::Store_Gems_2,       PlacementType::Store_Gems_3,
    PlacementType::Store_Gems_4,  PlacementType::Store_Gems_5,       PlacementType::Resources_Pack,
    PlacementType::Special_Offer, PlacementType::Forge_Pass_Rewards, PlacementType::Store_Chest_1,
    PlacementType::Store_Chest_2, PlacementType::Store_Chest_3,
};

// A heap of coins has a top, but no far side.
int Sum(int a, int64_t b) {
    using Limits = std::numeric_limits<int>;
    return int(std::clamp<int64_t>(a + b, Limits::min(), Limits::max()));
}
int Size(int delta) { return Sum(0, std::abs(int64_t(delta))); }

bool IsMatchReward(PlacementType placement) {
    return placement >= PlacementType::Match_Reward_Won && placement <= PlacementType::Match_Reward_Doubled;
}

// The arena whose battle paid, as the player may have left it since.
int ArenaOf(PlacementType placement) {
    auto arenas = ArenaProgressionController::Instance();
    if (!IsMatchReward(placement) || !arenas) return -1;
    int paid = arenas->activeArenaProgressConclusionData.arenaIndex;
    return paid != -1 ? paid : arenas->GetCurrentArenaIndex();
}

void TellMostEverHeld(AnalyticsController& analytics, CurrencyType type, int amount) {
    switch (type) {
        case CurrencyType::Coin:
            return analytics.UpdateCoinMaxCount(amount);
        case CurrencyType::Wood:
            return analytics.UpdateWoodMaxCount(amount);
        case CurrencyType::Gems:
            return analytics.UpdateGemsMaxCount(amount);
        case CurrencyType::WildCard:
            return analytics.UpdateWildCardMaxCount(amount);
    }
}

}  // namespace

std::shared_ptr<const Sprite> CurrencyVisualData::GetSprite(int index) const {
    if (sprites.empty()) return nullptr;
    return Wrapped(sprites, index);
}

void CurrencyController::OnInitialized() {
    auto save = SaveController::Instance();
    currencies.clear();
    for (size_t i = 0; i < saveKeys.size(); ++i) {
        int amount = save ? save->Load<int>(saveKeys[i], true) : 0;
        currencies.push_back({CurrencyType(i), amount, amount, {}});
    }
    UIPanel::Panel::onAnyOpenedOrClosed.Add(this, &CurrencyController::OnScreenChanged);
}

std::optional<CurrencyType> CurrencyController::MissingFor(const Price& price) {
    for (auto [type, amount] : price.Parts())
        if (amount > 0 && !HasEnough(type, amount)) return type;
    return {};
}

void CurrencyController::OnScreenChanged() {
    screenChangedAt = Time::UnscaledNow();
    clickedAt = Pointer::LastClickAt();
}

bool CurrencyController::Pay(const Price& price, PlacementType placementType) {
    // What one click pays in several parts, it pays in its own frame.
    const double now = Time::UnscaledNow(), changedAt = screenChangedAt.value_or(now);
    // The halves of a slow double click lie together. Whoever has gone on to another place means that.
    const bool isElsewhere =
        Distance(Pointer::LastClickAt(), clickedAt) > Touch::SlipDistance * Canvas::PixelsPerUnit();
    const double secondsToRead = isElsewhere ? 0.35 : Pointer::SlowDoubleClickSeconds;
    const bool isUnread = now > changedAt && now < changedAt + secondsToRead;
    const bool isFree = std::ranges::all_of(price.Parts(), [](const auto& part) { return part.second <= 0; });
    if (isUnread && !isFree) return false;  // a video may have paid instead, and is gone
    if (const auto missing = MissingFor(price)) {
        onMissing(*missing);
        return false;
    }
    OnScreenChanged();
    for (auto [type, amount] : price.Parts()) ChangeAmount(type, -amount, placementType);
    return true;
}

void CurrencyController::ChangeAmount(CurrencyType type, int delta, PlacementType placementType, bool animate,
                                      const std::string& animationId, bool sendEvent) {
    if (delta == 0) return;
    Of(type).actual = Sum(Of(type).actual, delta);
    onActualChanged(type, Of(type).actual);
    onCurrencyChange();
    Report(type, delta, placementType, sendEvent);

    if (animate)
        Of(type).queued[animationId].push_back(delta);
    else
        ShowActual(Of(type));
    TriggerSave(type);
}

void CurrencyController::Report(CurrencyType type, int delta, PlacementType placementType, bool sendEvent) {
    if (auto analytics = AnalyticsController::Instance()) {
        TellMostEverHeld(*analytics, type, GetAmount(type));
        if (sendEvent) analytics->OnItemTransaction(type, Size(delta), placementType, ArenaOf(placementType));
    }
    if (autoWinPlacements.contains(placementType)) {
        if (auto opponents = WinLoseController::Instance()) opponents->GuaranteeWin();
        auto offer = placementType == PlacementType::Special_Offer ? SpecialOfferWinsController::Instance() : nullptr;
        if (offer) offer->DetectPurchase();
    }
    if (delta < 0) onSpent(type, Size(delta));
}

void CurrencyController::UpdateShown(CurrencyType type, const std::string& animationId) {
    CurrencyData& currency = Of(type);
    if (auto flight = currency.queued.find(animationId); flight != currency.queued.end()) {
        currency.shown = Sum(currency.shown, flight->second.front());
        flight->second.pop_front();
        if (flight->second.empty()) currency.queued.erase(flight);
    }
    if (currency.queued.empty()) currency.shown = currency.actual;
    onShownChanged(type, currency.shown);
}

void CurrencyController::UpdateAllShownToActual() {
    for (CurrencyData& currency : currencies) {
        if (currency.queued.empty()) continue;
        currency.queued.clear();
        ShowActual(currency);
    }
}

void CurrencyController::ShowActual(CurrencyData& currency) {
    currency.shown = currency.actual;
    onShownChanged(currency.type, currency.shown);
}

int CurrencyController::GetValueInQueue(CurrencyType type, const std::string& animationId) {
    auto flight = Of(type).queued.find(animationId);
    return flight == Of(type).queued.end() ? 0 : flight->second.front();
}

void CurrencyController::TriggerSave(CurrencyType type) {
    auto save = SaveController::Instance();
    if (save && size_t(type) < saveKeys.size()) save->Save(saveKeys[size_t(type)], true, GetAmount(type));
}

const CurrencyVisualData* CurrencyController::GetCurrencyVisualData(CurrencyType type) const {
    auto found = std::find_if(currencyVisuals.begin(), currencyVisuals.end(),
                              [&](const CurrencyVisualData& visual) { return visual.currencyType == type; });
    return found == currencyVisuals.end() ? nullptr : &*found;
}
