#include "home/shell/ui_currency_setup.h"

#include <algorithm>

#include "core/game_settings.h"
#include "core/save/game_data_manager.h"
#include "engine/math/numbers.h"
#include "engine/motion/transform_tweens.h"
#include "home/retention/forge/forge_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/purse/currency_controller.h"
#include "ui/format_number.h"
#include "ui/vibrations_controller.h"

namespace {

int ForgeExp() {
    auto forge = ForgeController::Instance();
    return forge ? forge->GetStoredExp() : 0;
}

// As much as the field leaves to the number: a long one fills it already.
float RoomToGrow(const Label& number) {
    const float needed = std::max(number.Layout().size.x, 1.f);
    return std::clamp(number.Get<UiRect>()->Size().x / needed - 1, 0.f, 0.5f);
}

}  // namespace

void UICurrencySetup::OpenSetup() {
    UpdateCurrencyFields();
    ToggleForgeExp(false);
}

void UICurrencySetup::UpdateCurrencyFields() {
    auto currencies = CurrencyController::Instance();
    if (!currencies) return;
    for (CurrencyEntry& entry : currencyEntries) {
        KeepHighestAmount(entry.currencyType);
        Show(entry, currencies->GetShownAmount(entry.currencyType));
        ShowOrHide(entry);
    }
}

// Reports to the makers tell the most that the player has ever held.
void UICurrencySetup::KeepHighestAmount(CurrencyType type) const {
    auto save = Mistvale::GameDataManager::Instance();
    std::string key = "CurrentUserMaxAmount_" + std::string(NameOf(type));
    if (save && !save->HasKey(key)) save->SetInt(key, CurrencyController::Instance()->GetShownAmount(type));
}

void UICurrencySetup::ShowOrHide(const CurrencyEntry& entry) {
    CurrencyType type = entry.currencyType;
    if (type == CurrencyType::Gems && currencySetupType == CurrencySetupType::Units)
        ToggleCurrencyEntry(
            type, Ravelok::IAPStore::GetConfig()->canBuyUnits || Ravelok::UnitProgression::GetConfig()->timedUpgrading);
    if (type != CurrencyType::WildCard) return;
    if (currencySetupType == CurrencySetupType::ChestOpening)
        ToggleCurrencyEntry(type, CurrencyController::Instance()->GetAmount(type) > 0);
    else if (currencySetupType == CurrencySetupType::Units)
        ToggleCurrencyEntry(type, CurrentArena() > 0);
}

void UICurrencySetup::Show(CurrencyEntry& entry, int amount) {
    entry.currentValue = amount;
    if (entry.currencyField) entry.currencyField->SetText(FormatNumber::Format(amount));
}

CurrencyEntry* UICurrencySetup::GetCurrencyEntry(CurrencyType type) {
    auto found = std::find_if(currencyEntries.begin(), currencyEntries.end(),
                              [&](const auto& e) { return e.currencyType == type; });
    return found == currencyEntries.end() ? nullptr : &*found;
}

Ref<UiRect> UICurrencySetup::GetCurrencyIconRect(CurrencyType type) {
    CurrencyEntry* entry = GetCurrencyEntry(type);
    return entry ? entry->iconRect : nullptr;
}

void UICurrencySetup::ToggleCurrencyEntry(CurrencyType type, bool toggle) {
    if (auto icon = GetCurrencyIconRect(type)) icon->Object()->Parent()->SetActive(toggle);
}

void UICurrencySetup::AnimateCurrencyChange(CurrencyType type, int newAmount) {
    CurrencyEntry* entry = GetCurrencyEntry(type);
    if (!entry) return;
    activeRoutines[type].Stop();
    // Out of sight there is nothing to count for.
    if (IsActiveAndEnabled())
        activeRoutines[type] = Start(Count(type, newAmount));
    else
        Show(*entry, newAmount);
}

Routine UICurrencySetup::Count(CurrencyType type, int target) {
    int start = GetCurrencyEntry(type)->currentValue;
    Ref<SceneObject> number = GetCurrencyEntry(type)->currencyField->Object();
    Show(*GetCurrencyEntry(type), std::max(start, target));  // the longest that will be seen
    // While it is still large, more may come. It would jump back to grow anew.
    if (number->transform.LocalScale() == Vec3::One()) {
        Tweens::Kill(number);
        Tweens::PunchScale(number, Vec3::One() * RoomToGrow(*GetCurrencyEntry(type)->currencyField), 0.5f, 2, 1);
    }
    for (float elapsed = 0; elapsed < animationDuration;) {
        elapsed += Time::Delta();
        float share = std::clamp(elapsed / animationDuration, 0.f, 1.f);
        Show(*GetCurrencyEntry(type), RoundToInt(float(start) + float(target - start) * share));
        co_await NextFrame();
    }
    Show(*GetCurrencyEntry(type), target);
}

void UICurrencySetup::ToggleForgeExp(bool toggle) {
    if (!forgeExpCurrencyGO || (toggle && forgeExpCurrencyGO->IsActive())) return;
    forgeExpCurrencyGO->SetActive(toggle);
    UpdateForgeExp(toggle ? ForgeExp() : 0);
}

void UICurrencySetup::UpdateForgeExp(int amount) {
    forgeExpShown = amount;
    if (forgeExpText) forgeExpText->SetText(FormatNumber::Format(amount));
}

void UICurrencySetup::IncreaseForgeExpVisualByOne() {
    if (!forgeExpText || ForgeExp() <= forgeExpShown) return;
    UpdateForgeExp(forgeExpShown + 1);
    VibrationsController::VibrateSoft();
}
