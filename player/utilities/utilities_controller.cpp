#include "player/utilities/utilities_controller.h"

#include <algorithm>

#include "core/save/save_controller.h"
#include "player/career/game_controller.h"
#include "player/catalogue/wheel_data.h"
#include "player/purse/currency_controller.h"

namespace {

constexpr const char* availableKey = "UtilitiesAvailable";
constexpr const char* helpersKey = "HelperItemsData";
constexpr const char* wheelsKey = "WheelsData";
constexpr const char* equippedKey = "UtilitiesEquippedData";
constexpr const char* firstWheel = "WOODY";

template <class List>
auto* Find(List& list, const std::string& id, auto member) {
    auto found = std::ranges::find(list, id, member);
    return found == list.end() ? nullptr : &*found;
}

template <class List>
auto FindData(const List& list, const std::string& id) {
    auto found = std::ranges::find(list, id, [](auto& data) { return data->ID; });
    return found == list.end() ? nullptr : *found;
}

// One record for each thing of the catalogue. What the save knows of others stays there until it is written anew.
template <class Record, class Catalogue>
std::vector<Record> LoadProgress(const char* key, const Catalogue& catalogue, std::string Record::*id,
                                 std::string_view ownedFromStart = "") {
    auto save = SaveController::Instance();
    const bool isNewGame = !save->Exists(key);
    auto saved = save->Load<std::vector<Record>>(key, false);
    bool hasChanged = isNewGame;
    std::vector<Record> records;
    for (const auto& data : catalogue) {
        if (!Find(saved, data->ID, id)) {
            const bool isOwned = isNewGame && data->ID == ownedFromStart;
            saved.push_back({isOwned ? UtilityProgress{1, true, true} : UtilityProgress{}, data->ID});
            hasChanged = true;
        }
        std::ranges::copy_if(saved, std::back_inserter(records), [&](const Record& r) { return r.*id == data->ID; });
    }
    if (hasChanged) save->Save(key, false, saved);
    return records;
}

// The first step costs coins and wood, each further one gems.
bool CanPay(bool isUnlocked, const auto& price) {
    auto purse = CurrencyController::Instance();
    if (isUnlocked) return purse->HasEnough(CurrencyType::Gems, price.gems);
    return purse->HasEnough(CurrencyType::Coin, price.coins) && purse->HasEnough(CurrencyType::Wood, price.wood);
}

}  // namespace

void UtilitiesController::OnInitialized() {
    auto save = SaveController::Instance();
    if (helperItemsData.empty()) helperItemsData = HelperItemSO::All();
    if (wheelsData.empty()) wheelsData = WheelData::All();
    utilitiesAvailable = save->Load<bool>(availableKey, false);
    if (!save->Exists(availableKey)) save->Save(availableKey, false, false);
    helperItemsSaveData = LoadProgress(helpersKey, helperItemsData, &HelperItemSaveData::itemId);
    wheelsSaveData = LoadProgress(wheelsKey, wheelsData, &WheelSaveData::wheelId, firstWheel);
    equippedSaveData = save->Load<UtilitiesEquippedSaveData>(equippedKey, false);
    if (!save->Exists(equippedKey)) SaveEquipped();
    for (const Helper& helper : helperItemsData)
        highestForgeUnlockLevel = std::max(highestForgeUnlockLevel, helper->unlocksAtForgeLevel);
    for (const Wheel& wheel : wheelsData)
        highestForgeUnlockLevel = std::max(highestForgeUnlockLevel, wheel->unlocksAtForgeLevel);
}

// ---- Look-ups

std::vector<UtilitiesController::Helper> UtilitiesController::HelpersOf(HelperItemType type) const {
    std::vector<Helper> helpers;
    std::ranges::copy_if(helperItemsData, std::back_inserter(helpers),
                         [type](const Helper& helper) { return helper->itemType == type; });
    return helpers;
}

UtilitiesController::Helper UtilitiesController::GetHelperItemData(const std::string& id) const {
    return FindData(helperItemsData, id);
}
UtilitiesController::Wheel UtilitiesController::GetWheelData(const std::string& wheelId) const {
    return FindData(wheelsData, wheelId);
}
HelperItemSaveData* UtilitiesController::GetHelperItemSaveData(const std::string& id) {
    return Find(helperItemsSaveData, id, &HelperItemSaveData::itemId);
}
WheelSaveData* UtilitiesController::GetWheelSaveData(const std::string& wheelId) {
    return Find(wheelsSaveData, wheelId, &WheelSaveData::wheelId);
}
WheelSaveData* UtilitiesController::GetWheelSaveData(const WheelData& wheelData) {
    return GetWheelSaveData(wheelData.ID);
}

// ---- What is equipped

int UtilitiesController::LevelOf(const std::optional<std::string>& helper) {
    auto saved = helper ? GetHelperItemSaveData(*helper) : nullptr;
    return saved ? saved->level : 0;
}
int UtilitiesController::GetEquippedWheelLevel() {
    auto saved = GetWheelSaveData(equippedSaveData.wheelId);
    return saved ? saved->level : 0;
}

UtilitiesController::Helper UtilitiesController::GetEquippedOffensiveHelperItemData() const {
    return GetHelperItemData(equippedSaveData.offensiveHelperItem.value_or(""));
}
UtilitiesController::Helper UtilitiesController::GetEquippedDefensiveHelperItemData() const {
    return GetHelperItemData(equippedSaveData.defensiveHelperItem.value_or(""));
}
UtilitiesController::Wheel UtilitiesController::GetEquippedWheelData() const {
    Wheel wheel = GetWheelData(equippedSaveData.wheelId);
    return wheel ? wheel : wheelsData.front();
}

void UtilitiesController::SaveEquipped() const {
    SaveController::Instance()->Save(equippedKey, false, equippedSaveData);
}
void UtilitiesController::SetEquippedOffensiveHelperItem(const std::string& id) {
    equippedSaveData.offensiveHelperItem = id;
    SaveEquipped();
}
void UtilitiesController::SetEquippedDefensiveHelperItem(const std::string& id) {
    equippedSaveData.defensiveHelperItem = id;
    SaveEquipped();
}
void UtilitiesController::SetEquippedWheelType(const std::string& wheelId) {
    equippedSaveData.wheelId = wheelId;
    SaveEquipped();
}

// ---- Progress

void UtilitiesController::SaveHelperItemsData() const {
    SaveController::Instance()->Save(helpersKey, false, helperItemsSaveData);
}
void UtilitiesController::SaveWheelsData() const { SaveController::Instance()->Save(wheelsKey, false, wheelsSaveData); }

void UtilitiesController::DiscoverHelperItem(const std::string& id) {
    auto helper = GetHelperItemSaveData(id);
    if (!helper) return;
    // Whoever has found one gets at it, also if the game has ended before it was presented.
    MakeUtilitiesAvailable();
    if (helper->discovered) return;
    helper->Discover();
    SaveHelperItemsData();
}

void UtilitiesController::UnlockHelperItem(const std::string& id, const std::string& type, const std::string& place) {
    auto helper = GetHelperItemSaveData(id);
    if (!helper || helper->unlocked) return;
    helper->Unlock();
    SaveHelperItemsData();
    if (auto game = GameController::Instance()) game->OnHelperUpgrade(place, helper->level, type);
}

void UtilitiesController::UpgradeHelperItem(const std::string& id, const std::string& type, const std::string& place) {
    auto helper = GetHelperItemSaveData(id);
    if (!helper || helper->level >= helperItemMaxLevel) return;
    helper->Upgrade();
    SaveHelperItemsData();
    if (auto game = GameController::Instance()) game->OnHelperUpgrade(place, helper->level, type);
}

void UtilitiesController::DiscoverWheel(const std::string& wheelId) {
    auto wheel = GetWheelSaveData(wheelId);
    if (!wheel || wheel->discovered) return;
    MakeUtilitiesAvailable();
    wheel->Discover();
    SaveWheelsData();
}

void UtilitiesController::UnlockWheel(const std::string& wheelId, const std::string& place) {
    auto wheel = GetWheelSaveData(wheelId);
    if (!wheel || wheel->unlocked) return;
    wheel->Unlock();
    SaveWheelsData();
    if (auto game = GameController::Instance()) game->OnWheelUpgrade(place, wheel->level);
}

void UtilitiesController::UpgradeWheel(const std::string& wheelId, const std::string& place) {
    auto wheel = GetWheelSaveData(wheelId);
    if (!wheel || wheel->level >= wheelMaxLevel) return;
    wheel->Upgrade();
    SaveWheelsData();
    if (auto game = GameController::Instance()) game->OnWheelUpgrade(place, wheel->level);
}

void UtilitiesController::SetWheelLevel(const std::string& wheelId, int level) {
    auto wheel = GetWheelSaveData(wheelId);
    if (!wheel || wheel->level == std::min(level, wheelMaxLevel)) return;
    wheel->SetLevel(std::min(level, wheelMaxLevel));
    SaveWheelsData();
}

void UtilitiesController::UnlockNewlyAddedUtilities(int forgeLevel) {
    for (const Helper& helper : helperItemsData)
        if (helper->unlocksAtForgeLevel <= forgeLevel) DiscoverHelperItem(helper->ID);
    for (const Wheel& wheel : wheelsData)
        if (wheel->unlocksAtForgeLevel <= forgeLevel) DiscoverWheel(wheel->ID);
}

// ---- The next step

bool UtilitiesController::AnyLevelsAvailableForHelperItem(const std::string& id) {
    auto helper = GetHelperItemSaveData(id);
    return helper && helper->level < helperItemMaxLevel;
}
bool UtilitiesController::AnyLevelsAvailableForWheel(const std::string& wheelId) {
    auto wheel = GetWheelSaveData(wheelId);
    return wheel && wheel->level < wheelMaxLevel;
}

bool UtilitiesController::HelperItemUpgradeAvailable(const std::string& id) {
    auto saved = GetHelperItemSaveData(id);
    if (!saved || !saved->discovered || saved->level >= helperItemMaxLevel) return false;
    return CanPay(saved->unlocked, GetHelperItemData(id)->GetPricesForLevel(saved->level + 1));
}
bool UtilitiesController::WheelUpgradeAvailable(const std::string& wheelId) {
    auto saved = GetWheelSaveData(wheelId);
    if (!saved || !saved->discovered || saved->level >= wheelMaxLevel) return false;
    return CanPay(saved->unlocked, GetWheelData(wheelId)->GetPricesForLevel(saved->level + 1));
}

bool UtilitiesController::AnyUpgradesAvailableForHelperItems(HelperItemType type) {
    return std::ranges::any_of(helperItemsData, [this, type](const Helper& helper) {
        return helper->itemType == type && HelperItemUpgradeAvailable(helper->ID);
    });
}
bool UtilitiesController::AnyUpgradesAvailableForWheels() {
    return std::ranges::any_of(wheelsData, [this](const Wheel& wheel) { return WheelUpgradeAvailable(wheel->ID); });
}

int UtilitiesController::GetNumberOfUpgradesAvailable() {
    return int(std::ranges::count_if(helperItemsData, [this](auto& h) { return HelperItemUpgradeAvailable(h->ID); }) +
               std::ranges::count_if(wheelsData, [this](auto& w) { return WheelUpgradeAvailable(w->ID); }));
}

int UtilitiesController::GetTotalNumberOfUpgradesYetToGet() const {
    int steps = 0;
    for (const HelperItemSaveData& helper : helperItemsSaveData) steps += helperItemMaxLevel - helper.level;
    for (const WheelSaveData& wheel : wheelsSaveData) steps += wheelMaxLevel - wheel.level;
    return steps;
}

std::vector<std::string> UtilitiesController::GetPossibleHelperItemIdsForOpponent(HelperItemType type) {
    std::vector<std::string> ids;
    for (const Helper& helper : HelpersOf(type))
        if (auto saved = GetHelperItemSaveData(helper->ID); saved && saved->discovered) ids.push_back(helper->ID);
    return ids;
}

void UtilitiesController::MakeUtilitiesAvailable() {
    if (utilitiesAvailable) return;
    utilitiesAvailable = true;
    SaveController::Instance()->Save(availableKey, false, true);
}
