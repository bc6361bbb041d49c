#pragma once
#include <map>

#include "engine/ui/label.h"
#include "player/purse/currency_type.h"

// Which screen the top bar serves: each wants to see other currencies.
enum class CurrencySetupType { MainMenu, Units, Castle, Utilities, Leaderboard, Shop, ChestOpening, Quests, None };

// One currency on a bar.
struct CurrencyEntry {
    CurrencyType currencyType = CurrencyType::Coin;
    Ref<UiRect> iconRect;  // rewards fly here
    Ref<Label> currencyField;
    int currentValue = 0;  // the number on display, which may still be counting
};

// One layout of the top bar: the counters of the currencies that a screen cares for.
class UICurrencySetup : public Component {
public:
    CurrencySetupType currencySetupType = CurrencySetupType::MainMenu;
    std::vector<CurrencyEntry> currencyEntries;
    float animationDuration = 0.6f;
    // The forge's experience, on some layouts.
    Ref<SceneObject> forgeExpCurrencyGO;
    Ref<UiRect> forgeIconRect;
    Ref<Label> forgeExpText;
    int forgeExpShown = 0;

    CurrencySetupType GetCurrencySetupType() const { return currencySetupType; }
    bool CompareSetupType(CurrencySetupType type) const { return type == currencySetupType; }

    void OpenSetup();
    void UpdateCurrencyFields();
    // Counts from the number on display, also when another count is under way.
    void AnimateCurrencyChange(CurrencyType type, int newAmount);

    // None when this layout doesn't show the currency.
    CurrencyEntry* GetCurrencyEntry(CurrencyType type);
    bool CheckIfCurrencyExists(CurrencyType type) { return GetCurrencyEntry(type) != nullptr; }
    Ref<UiRect> GetCurrencyIconRect(CurrencyType type);
    void ToggleCurrencyEntry(CurrencyType type, bool toggle);
    void ToggleWildCardsEntry(bool toggle) { ToggleCurrencyEntry(CurrencyType::WildCard, toggle); }

    void ToggleForgeExp(bool toggle);
    void UpdateForgeExp(int amount);
    // One piece of experience has landed. Never shows more than the forge holds.
    void IncreaseForgeExpVisualByOne();

private:
    Routine Count(CurrencyType type, int target);
    void Show(CurrencyEntry& entry, int amount);
    void KeepHighestAmount(CurrencyType type) const;
    void ShowOrHide(const CurrencyEntry& entry);

    std::map<CurrencyType, RoutineHandle> activeRoutines;
};
