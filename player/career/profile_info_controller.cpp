#include "player/career/profile_info_controller.h"

#include <algorithm>

#include "core/save/save_controller.h"
#include "engine/base/wrapped.h"
#include "engine/data/assets.h"
#include "engine/math/random.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/purse/iap_item_data.h"

using Tessaro::Internal::IAP::IAPItemData;

namespace {

template <class T>
void Store(const char* key, const T& value) {
    if (auto save = SaveController::Instance()) save->Save(key, false, value);
}

bool Contains(const std::vector<std::string>& list, const std::string& id) {
    return std::find(list.begin(), list.end(), id) != list.end();
}

bool IsBought(const std::string& product) {
    auto save = SaveController::Instance();
    return save && std::ranges::any_of(
                       save->Load<std::vector<IAPItemData>>(IAPItemData::SaveKey, false),
                       [&](const auto& purchase) { return purchase.productID == product && purchase.IsOwned(); });
}

bool IsEarned(const ProfileIconData& icon) {
    if (icon.unlockCondition == CosmeticUnlockCondition::ArenaProgression) {
        auto arenas = ArenaProgressionController::Instance();
        return arenas && arenas->GetCurrentArenaIndex() >= icon.unlockAtArena;
    }
    return icon.unlockCondition != CosmeticUnlockCondition::IAP || IsBought(icon.bundleId);
}

}  // namespace

void ProfileInfoController::OnInitialized() {
    if (profileIcons.empty())
        if (auto catalogue = Assets<Catalogue>::Load("config/profile_icons")) profileIcons = catalogue->icons;
    if (profileIcons.empty()) profileIcons.emplace_back();
    equippedIconId = profileIcons.front().id;
    if (auto save = SaveController::Instance()) {
        equippedIconId = save->Load<std::string>("EquippedIcon", false, equippedIconId);
        unlockedIcons = save->Load<std::vector<std::string>>("UnlockedIcons", false);
        newlyUnlockedIcons = save->Load<std::vector<std::string>>("NewlyUnlockedIcons", false);
    }
    CheckForNewProfileIconUnlocks();
}

const ProfileIconData& ProfileInfoController::GetProfileIconData(const std::string& id) const {
    auto found =
        std::find_if(profileIcons.begin(), profileIcons.end(), [&](const auto& icon) { return icon.id == id; });
    return found == profileIcons.end() ? profileIcons.front() : *found;
}

const ProfileIconData& ProfileInfoController::GetProfileIconData(int orderIndex) const {
    return Wrapped(profileIcons, orderIndex);
}

const ProfileIconData& ProfileInfoController::GetRandomProfileIconData() const { return GetRandom(profileIcons); }

bool ProfileInfoController::SetEquippedIcon(const std::string& id) {
    if (id == equippedIconId) return false;
    Store("EquippedIcon", equippedIconId = id);
    OnProfileIconChanged();
    return true;
}

void ProfileInfoController::CheckForNewProfileIconUnlocks() {
    for (const ProfileIconData& icon : profileIcons)
        if (!IconUnlocked(icon.id) && IsEarned(icon))
            UnlockIcon(icon.id, icon.unlockCondition != CosmeticUnlockCondition::None);
}

bool ProfileInfoController::UnlockIcon(const std::string& id, bool saveToNewlyUnlocked) {
    if (IconUnlocked(id)) return false;
    unlockedIcons.push_back(id);
    Store("UnlockedIcons", unlockedIcons);
    if (saveToNewlyUnlocked && !Contains(newlyUnlockedIcons, id)) {
        newlyUnlockedIcons.push_back(id);
        Store("NewlyUnlockedIcons", newlyUnlockedIcons);
    }
    return true;
}

bool ProfileInfoController::IconUnlocked(const std::string& id) const { return Contains(unlockedIcons, id); }

void ProfileInfoController::RemoveFromNewlyUnlocked(const std::string& id) {
    if (std::erase(newlyUnlockedIcons, id)) Store("NewlyUnlockedIcons", newlyUnlockedIcons);
}

void ProfileInfoController::ClearNewlyUnlockedIconsList() {
    if (newlyUnlockedIcons.empty()) return;
    newlyUnlockedIcons.clear();
    Store("NewlyUnlockedIcons", newlyUnlockedIcons);
}
