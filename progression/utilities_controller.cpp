/*
 * Keeps the player's progress with wheels and what is equipped, in step with the save. Loading
 * matches the saved records to the game's own wheel list; from then on a change finds its record
 * by id, alters it and writes the whole list at once. Discovering, unlocking and levelling skip
 * the write when nothing would change, so they can be called repeatedly. UpgradeWheel goes through
 * SetWheelLevel, which holds the upper limit.
 */
#include "progression/utilities_controller.h"

#include <algorithm>

#include "battle/wheel_data.h"
#include "core/economy/currency_controller.h"
#include "core/save/save_controller.h"

namespace {

constexpr const char* availableKey = "UtilitiesAvailable";
constexpr const char* helpersKey = "HelperItemsData";
constexpr const char* wheelsKey = "WheelsData";
constexpr const char* equippedKey = "UtilitiesEquippedData";

// Gives a pointer into the list itself, so changes reach the stored record. It is valid only until
// the list is rebuilt or grows; null means the id is not there.
template <class List>
auto* Find(List& list, const std::string& id, auto member) {
    auto found = std::ranges::find(list, id, member);
    return found == list.end() ? nullptr : &*found;
}

}  // namespace

void UtilitiesController::OnInitialized() {
    auto save = SaveController::Instance();
    if (wheelsData.empty()) wheelsData = WheelData::All();
    utilitiesAvailable = save->Load<bool>(availableKey, false);
    helperItemsSaveData = save->Load<std::vector<HelperItemSaveData>>(helpersKey, false);
    equippedSaveData = save->Load<UtilitiesEquippedSaveData>(equippedKey, false);
    // Comes last because it needs both the wheel list and the equipped wheel's name, which is the
    // one a new game unlocks.
    LoadWheels();
}

void UtilitiesController::LoadWheels() {
    auto save = SaveController::Instance();
    // Has to be asked before anything is written, since the first save creates the key and ends
    // the new game.
    bool isNewGame = !save->Exists(wheelsKey);
    auto saved = save->Load<std::vector<WheelSaveData>>(wheelsKey, false);
    wheelsSaveData.clear();
    // Walking the game's list gives the records its order, drops saved wheels that no longer exist
    // and starts new ones blank. With A at level 3 saved and A and B in the game, the result is A
    // at 3 and B at 0.
    for (const Wheel& wheel : wheelsData) {
        auto known = Find(saved, wheel->ID, &WheelSaveData::wheelId);
        wheelsSaveData.push_back(known ? *known : WheelSaveData{wheel->ID});
    }
    if (WheelSaveData* first = isNewGame ? GetWheelSaveData(equippedSaveData.wheelId) : nullptr) {
        first->Discover();
        first->Unlock();
    }
    // A new game has nothing saved, so the sizes differ and the wheel just unlocked is written
    // too. In the example above, 1 against 2 also leads to a save.
    if (saved.size() != wheelsSaveData.size()) SaveWheelsData();
}

void UtilitiesController::SaveWheelsData() const { SaveController::Instance()->Save(wheelsKey, false, wheelsSaveData); }

UtilitiesController::Wheel UtilitiesController::GetWheelData(const std::string& wheelId) const {
    auto found = std::ranges::find(wheelsData, wheelId, [](auto& wheel) { return wheel->ID; });
    return found == wheelsData.end() ? nullptr : *found;
}

WheelSaveData* UtilitiesController::GetWheelSaveData(const std::string& wheelId) {
    return Find(wheelsSaveData, wheelId, &WheelSaveData::wheelId);
}
WheelSaveData* UtilitiesController::GetWheelSaveData(const WheelData& wheelData) {
    return GetWheelSaveData(wheelData.ID);
}
HelperItemSaveData* UtilitiesController::GetHelperItemSaveData(const std::string& id) {
    return Find(helperItemsSaveData, id, &HelperItemSaveData::itemId);
}

UtilitiesController::Wheel UtilitiesController::GetEquippedWheelData() const {
    Wheel wheel = GetWheelData(equippedSaveData.wheelId);
    // Needs at least one wheel in the list, as the fallback takes its first.
    return wheel ? wheel : wheelsData.front();
}

int UtilitiesController::GetEquippedWheelLevel() {
    auto saved = GetWheelSaveData(equippedSaveData.wheelId);
    // An unknown name gives 0 here, while GetEquippedWheelData answers with the first wheel; the
    // level is not that wheel's.
    return saved ? saved->level : 0;
}

void UtilitiesController::SetEquippedWheelType(const std::string& wheelId) {
    equippedSaveData.wheelId = wheelId;
    SaveController::Instance()->Save(equippedKey, false, equippedSaveData);
}

void UtilitiesController::DiscoverWheel(const std::string& wheelId) {
    auto wheel = GetWheelSaveData(wheelId);
    if (!wheel || wheel->discovered) return;
    wheel->Discover();
    SaveWheelsData();
}

void UtilitiesController::UnlockWheel(const std::string& wheelId) {
    auto wheel = GetWheelSaveData(wheelId);
    // More than a saved write: Unlock sets the level to 1, so without this check a second call
    // would undo all upgrades.
    if (!wheel || wheel->unlocked) return;
    wheel->Unlock();
    SaveWheelsData();
}

void UtilitiesController::UpgradeWheel(const std::string& wheelId) {
    // At level 5 of 5 this asks for 6, which is cut to 5 and found unchanged, so nothing is
    // written.
    if (auto wheel = GetWheelSaveData(wheelId)) SetWheelLevel(wheelId, wheel->level + 1);
}

void UtilitiesController::SetWheelLevel(const std::string& wheelId, int level) {
    auto wheel = GetWheelSaveData(wheelId);
    if (!wheel || wheel->level == std::min(level, wheelMaxLevel)) return;
    wheel->SetLevel(std::min(level, wheelMaxLevel));
    SaveWheelsData();
}

void UtilitiesController::UnlockNewlyAddedUtilities(int forgeLevel) {
    // Wheels are only discovered here, in spite of the method's name; they stay at level 0 until
    // UnlockWheel.
    for (const Wheel& wheel : wheelsData)
        if (wheel->unlocksAtForgeLevel <= forgeLevel) DiscoverWheel(wheel->ID);
}

bool UtilitiesController::WheelUpgradeAvailable(const std::string& wheelId) {
    auto saved = GetWheelSaveData(wheelId);
    if (!saved || !saved->discovered || saved->level >= wheelMaxLevel) return false;
    // The price is that of the level to be reached, so a locked wheel at 0 asks for level 1. The
    // wheel is used unchecked because the records were built from wheelsData, which must therefore
    // not lose entries after loading.
    auto price = GetWheelData(wheelId)->GetPricesForLevel(saved->level + 1);
    auto purse = CurrencyController::Instance();
    // The wheel itself costs coins and wood, each further level gems.
    if (saved->unlocked) return purse->HasEnough(CurrencyType::Gems, price.gems);
    return purse->HasEnough(CurrencyType::Coin, price.coins) && purse->HasEnough(CurrencyType::Wood, price.wood);
}

bool UtilitiesController::AnyUpgradesAvailableForWheels() {
    return std::ranges::any_of(wheelsData, [this](const Wheel& wheel) { return WheelUpgradeAvailable(wheel->ID); });
}

void UtilitiesController::MakeUtilitiesAvailable() {
    if (utilitiesAvailable) return;
    utilitiesAvailable = true;
    SaveController::Instance()->Save(availableKey, false, true);
}
