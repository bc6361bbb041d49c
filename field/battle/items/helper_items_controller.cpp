#include "field/battle/items/helper_items_controller.h"

#include <strings.h>

#include <algorithm>

#include "core/game_settings.h"
#include "engine/math/random.h"
#include "field/battle/battle_controller.h"
#include "field/battle/items/general_castle_helper_item.h"
#include "field/battle/items/helper_item.h"
#include "field/battle/items/helper_slot_ui.h"
#include "field/bots/human_like_bot_controller.h"
#include "field/castle/castle_manager.h"
#include "player/utilities/utilities_controller.h"

namespace {

constexpr const char* nothing = "NULL";
constexpr int slotsOfCastle = 2;
constexpr int highestLevel = 4;  // of an opponent's item, counted from 0

std::shared_ptr<Ravelok::HumanLikeBots::HumanLikeBotProfile> Profile() {
    auto bots = Ravelok::HumanLikeBots::HumanLikeBotController::Instance();
    return bots && Ravelok::BotConfig::GetConfig()->humanLikeBots ? bots->currentProfile : nullptr;
}

// The strong ones are rare.
int DrawLevel() {
    const int draw = Random::Range(0, 101);
    if (draw >= 93) return 4;
    if (draw >= 86 && draw <= 91) return 3;
    if (draw >= 79 && draw <= 84) return 2;
    return draw >= 66 && draw <= 77 ? 1 : 0;
}

}  // namespace

bool HelperItemsController::CaseBlind::operator()(const std::string& a, const std::string& b) const {
    return strcasecmp(a.c_str(), b.c_str()) < 0;
}

void HelperItemsController::OnInitialized() {
    for (const HelperItemEntry& entry : helperItemEntries)
        if (!entry.id.empty() && entry.prefab) _prefabsById[entry.id] = entry.prefab;
}

void HelperItemsController::OnStarted() {
    After(1, [this] { RebuildItems(); });
}

Ref<CastleManager> HelperItemsController::Castle(int index) {
    auto battle = BattleController::Instance();
    return battle ? battle->castles[size_t(index)] : nullptr;
}

std::vector<Ref<HelperSlotUI>> HelperItemsController::ClearWidgets(const Ref<SceneObject>& parent) {
    std::vector<Ref<HelperSlotUI>> widgets;
    if (!parent) return widgets;
    for (const auto& child : parent->Children()) {
        widgets.push_back(child->Get<HelperSlotUI>());
        child->SetActive(false);
    }
    return widgets;
}

void HelperItemsController::RebuildItems() {
    helperSlotsPlayer.clear();
    helperSlotsEnemy.clear();
    DestroyAllSpawnedHelperItems();
    if (!overrideHelperItem) TakeEquipped();
    aliveItemsPlayer = int(equippedIDsPlayer.size());
    if (helperSlotsParentPlayer) helperSlotsParentPlayer->SetActive(aliveItemsPlayer > 0);
    if (Castle(0)) PlacePlayerItems();
    SetOpponentItems();
}

void HelperItemsController::DestroyAllSpawnedHelperItems() {
    for (int side = 0; side < 2; ++side) {
        auto castle = Castle(side);
        if (!castle) continue;
        const auto items = std::exchange(castle->general_helperItems, {});
        for (auto item = items.rbegin(); item != items.rend(); ++item) {
            if (!*item) continue;
            if ((*item)->helperItem) (*item)->helperItem->DestroyHelperItem();
            Destroy(Ref<SceneObject>((*item)->Object()));
        }
    }
}

void HelperItemsController::TakeEquipped() {
    equippedIDsPlayer.clear();
    auto utilities = UtilitiesController::Instance();
    if (!utilities) return;
    const auto& equipped = utilities->GetUtilitiesEquippedSaveData();
    for (const auto& id : {equipped.offensiveHelperItem, equipped.defensiveHelperItem})
        if (id && !id->empty()) equippedIDsPlayer.push_back(*id);
}

void HelperItemsController::PlacePlayerItems() {
    Castle(0)->DestroyAllHelperItemPrefabs();
    const auto widgets = ClearWidgets(helperSlotsParentPlayer);
    const int count = int(std::min(equippedIDsPlayer.size(), widgets.size()));
    for (int i = 0; i < count; ++i) {
        const std::string& id = equippedIDsPlayer[size_t(i)];
        helperSlotsPlayer.push_back(widgets[size_t(i)]);
        int level = overrideHelperItemLevels ? std::clamp(overrideHelperLevelPlayer, 0, highestLevel) : 0;
        if (!overrideHelperItem) {
            auto utilities = UtilitiesController::Instance();
            auto saved = utilities ? utilities->GetHelperItemSaveData(id) : nullptr;
            level = saved ? saved->level : 0;
        }
        InitItem(id, i, 0, widgets[size_t(i)], level);
    }
    for (int i = count; i < slotsOfCastle; ++i) InitItem(nothing, i, 0, nullptr, 0);
}

void HelperItemsController::SetOpponentItems() {
    if (enemyRandomItems) ChooseOpponentItems();
    aliveItemsEnemy = int(equippedIDsEnemy.size());
    if (helperSlotsParentEnemy) helperSlotsParentEnemy->SetActive(aliveItemsEnemy > 0);
    helperSlotsEnemy.clear();
    if (!Castle(1)) return;
    Castle(1)->DestroyAllHelperItemPrefabs();
    std::erase_if(Castle(1)->general_helperItems, [](const auto& item) { return !item; });

    // The enemy's side of the screen begins at its far end.
    auto widgets = ClearWidgets(helperSlotsParentEnemy);
    std::ranges::reverse(widgets);
    for (int i = 0; i < int(widgets.size()); ++i) {
        if (i >= aliveItemsEnemy) {
            InitItem(nothing, i, 1, nullptr, 0);
            continue;
        }
        helperSlotsEnemy.push_back(widgets[size_t(i)]);
        InitItem(equippedIDsEnemy[size_t(i)], i, 1, widgets[size_t(i)], OpponentLevel(i));
    }
}

void HelperItemsController::ChooseOpponentItems() {
    equippedIDsEnemy.clear();
    auto add = [this](const std::string& id) {
        if (!id.empty()) equippedIDsEnemy.push_back(id);
    };
    if (const auto profile = Profile()) {
        add(profile->offensiveHelperId);
        add(profile->defensiveHelperId);
        return;
    }
    for (int i = 0; i < aliveItemsPlayer; ++i)
        add(GetRandomHelperId(true, equippedIDsEnemy, i == 0 ? HelperItemType::Offensive : HelperItemType::Defensive));
}

int HelperItemsController::OpponentLevel(int slot) const {
    if (overrideHelperItem && overrideHelperItemLevels) return std::clamp(overrideHelperLevelEnemy, 0, highestLevel);
    const auto profile = Profile();
    if (!profile) return DrawLevel();
    return std::max((slot == 0 ? profile->offensiveHelperLevel : profile->defensiveHelperLevel) - 1, 0);
}

std::string HelperItemsController::GetRandomHelperId(bool avoidDuplicates, const std::vector<std::string>& existing,
                                                     HelperItemType helperItemType) const {
    std::vector<std::string> candidates;
    for (const HelperItemEntry& entry : helperItemEntries)
        if (!entry.id.empty() && entry.prefab && !(avoidDuplicates && std::ranges::count(existing, entry.id)))
            candidates.push_back(entry.id);
    if (auto utilities = UtilitiesController::Instance()) {
        const auto known = utilities->GetPossibleHelperItemIdsForOpponent(helperItemType);
        std::erase_if(candidates, [&](const std::string& id) { return !std::ranges::count(known, id); });
    }
    return candidates.empty() ? "" : GetRandom(candidates);
}

void HelperItemsController::InitItem(const std::string& id, int slotInd, int castleInd, Ref<HelperSlotUI> helperSlotUI,
                                     int lvl) {
    auto castle = Castle(castleInd);
    if (id == nothing) {
        if (emptySlotPrefab && slotInd < int(castle->itemSlots.size()))
            castle->SpawnEmptyPlaceHolder(slotInd, emptySlotPrefab);
        return;
    }
    auto known = _prefabsById.find(id);
    auto spawned =
        castle->SpawnCastleItem(slotInd, known == _prefabsById.end() ? nullptr : known->second, helperSlotUI, lvl);
    auto item = spawned ? spawned->Get<General_CastleHelperItem>() : nullptr;
    if (item && helperSlotUI) helperSlotUI->Init(*item->helperItemSO, lvl, item->maxAmmo);
}

int HelperItemsController::UpdateAmoText(const std::string& ID, int currentAmmo, PlayingSide playingSide) {
    const auto& widgets = playingSide == PlayingSide::Player ? helperSlotsPlayer : helperSlotsEnemy;
    int slot = 0;
    for (int i = 0; i < int(widgets.size()); ++i) {
        if (!widgets[size_t(i)] || widgets[size_t(i)]->helperItemID != ID) continue;
        widgets[size_t(i)]->ChangeAmmoText(currentAmmo);
        slot = i;
    }
    return slot;
}

void HelperItemsController::SpawnEmptyAfterDestroy(int slotInd, int castleInd) {
    if (Castle(castleInd)) InitItem(nothing, slotInd, castleInd, nullptr, 0);
}
