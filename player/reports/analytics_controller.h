#pragma once
#include <optional>
#include <string>

#include "core/mono_singleton.h"
#include "player/purse/currency_type.h"
#include "player/purse/placement_type.h"

// Reports moments worth knowing about to an outside vendor. None is attached to this game, so
// they go nowhere: what the makers' own log shall tell is a method of Analytics. It also keeps in
// the save the most that the player has ever held of each currency.
class AnalyticsController : public MonoSingleton<AnalyticsController> {
public:
    void TrackLevelStartEvent();
    void TrackLevelFinishEvent(bool success, bool matchAbandoned);
    // The unit that did most in this battle, and how often its card has been that.
    void SetCurrentMVP(const std::string& name, int mvptimes);
    void ResetMvp() { SetCurrentMVP("", 0); }

    void TrackGemCostEvent(int amount, const std::string& placement) { TellCost("钻石", amount, placement); }
    void TrackCoinCostEvent(int amount, const std::string& placement) { TellCost("金币", amount, placement); }
    void TrackWoodCostEvent(int amount, const std::string& placement) { TellCost("木材", amount, placement); }
    void TrackCardCostEvent(int amount, const std::string& placement) { TellCost("万能卡", amount, placement); }

    void TrackToolsEvent(const std::string& type, int level) { TellLevel("Tools", type, level); }
    void TrackCardsEvent(const std::string& type, int level) { TellLevel("Card", type, level); }
    void TrackForgeEvent(const std::string& type, int level) { TellLevel("Forge", type, level); }
    // A step of the running chain offer was claimed.
    void SetChainName(const std::string& name) { currentChainName = name; }
    void TrackTreasureEvent(int level);
    void TrackNewArenaUnlock(int arena);
    // Whether the player has the unit that everybody wants.
    void CheckFariyState();

    void UpdateCoinMaxCount(int count) { KeepMost("CurrentUserMaxAmount_Coin", "max_coin", count); }
    void UpdateWoodMaxCount(int count) { KeepMost("CurrentUserMaxAmount_Wood", "max_wood", count); }
    void UpdateGemsMaxCount(int count) { KeepMost("CurrentUserMaxAmount_Gems", "max_gem", count); }
    void UpdateWildCardMaxCount(int count) { KeepMost("CurrentUserMaxAmount_WildCard", "max_wildcard", count); }

    void OnItemTransaction(CurrencyType, double, PlacementType, int) {}
    void TrackCardCollectionStatus() {}
    void TrackUnitUnlockEvent(const std::string&) {}
    void TrackCastleBuildEvent(int, bool) {}
    void TrackCastleUpgradeEvent(int) {}
    void TrackUnitUpgradeEvent(const std::string&, int, int, int) {}
    void TrackEngineerUpgradeEvent(const std::string&, int, int) {}
    void TrackForgeUpgradeEvent(int) {}
    void TrackHelperUpgrade(const std::string&, int) {}
    void TrackWheelUpgrade(const std::string&, int) {}
    void TrackChainRewardStart(const std::string&, int) {}
    void TrackChainRewardEnd(const std::string&, int, int, int, int) {}
    void TrackChainOfferIAPPurchase(const std::string&, int, const std::string&, const std::string&) {}
    void TrackPiggyBankIAPPurchase(int, const std::string&, const std::string&, int, float, const std::string&) {}

protected:
    void OnInitialized() override {}

private:
    static void TellCost(const char* currency, int amount, const std::string& placement);
    static void TellLevel(const char* event, const std::string& type, int level);
    static void KeepMost(const char* key, const char* attribute, int count);

    std::string currentMvpName;
    int currentMvpTimes = 0;
    std::optional<std::string> currentChainName;
};
