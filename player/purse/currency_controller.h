#pragma once
#include <deque>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/mono_singleton.h"
#include "player/purse/currency_type.h"
#include "player/purse/placement_type.h"
#include "player/purse/price.h"

struct Sprite;

// How much the player has of one currency. What the counters show lags behind while rewards
// are still flying to them.
struct CurrencyData {
    CurrencyType type = CurrencyType::Coin;
    int actual = 0;
    int shown = 0;
    std::map<std::string, std::deque<int>> queued;  // changes in the air, by the name of their flight
};

// The pictures of a currency, from a few pieces to a heap.
struct CurrencyVisualData {
    CurrencyType currencyType = CurrencyType::Coin;
    std::vector<std::shared_ptr<const Sprite>> sprites;

    // Begins anew behind the last one.
    std::shared_ptr<const Sprite> GetSprite(int index) const;
};

// The player's coins, wood, gems and wild cards. All changes pass through here, each with its
// reason:
//
//     if (!purse->Pay({.coins = 400, .wood = 120}, PlacementType::Castle_Upgrade)) return;
//
// A change may be animated: it is owned and saved at once, and shown when its flight lands
// and calls UpdateShown with the same name.
class CurrencyController : public MonoSingleton<CurrencyController> {
public:
    std::vector<CurrencyData> currencies;
    std::vector<CurrencyVisualData> currencyVisuals;

    Event<CurrencyType, int> onActualChanged;
    Event<CurrencyType, int> onShownChanged;
    Event<CurrencyType, int> onSpent;  // and how much
    Event<CurrencyType> onMissing;     // somebody wanted to pay, and couldn't
    Event<> onCurrencyChange;
    Event<> priceRefresh;  // raised by the store

    int GetAmount(CurrencyType type) { return Of(type).actual; }
    int GetShownAmount(CurrencyType type) { return Of(type).shown; }
    bool HasEnough(CurrencyType type, int neededAmount) { return GetAmount(type) >= neededAmount; }
    bool CanPay(const Price& price) { return !MissingFor(price); }
    // All of the price, or nothing of it. A double click pays once: nobody has read yet what came up with the first
    // one.
    bool Pay(const Price& price, PlacementType placementType);
    // Beneath all payments. It doesn't ask: an amount may fall below zero.
    void ChangeAmount(CurrencyType type, int delta, PlacementType placementType, bool animate = false,
                      const std::string& animationId = "", bool sendEvent = true);

    // The oldest change of this flight has landed.
    void UpdateShown(CurrencyType type, const std::string& animationId = "");
    void UpdateAllShownToActual();
    int GetValueInQueue(CurrencyType type, const std::string& animationId);
    void TriggerSave(CurrencyType type);
    const CurrencyVisualData* GetCurrencyVisualData(CurrencyType type) const;

protected:
    void OnInitialized() override;

private:
    std::optional<CurrencyType> MissingFor(const Price& price);
    CurrencyData& Of(CurrencyType type) { return currencies.at(size_t(type)); }
    void ShowActual(CurrencyData& currency);
    void Report(CurrencyType type, int delta, PlacementType placementType, bool sendEvent);
    void OnScreenChanged();

    std::optional<double> screenChangedAt;  // by a payment, or because something has opened
    Vec2 clickedAt;                         // where the last click before that was, in pixels
};
