#pragma once
#include <memory>
#include <vector>

#include "core/mono_singleton.h"
#include "player/catalogue/helper_item_so.h"
#include "player/utilities/utilities_save_data.h"

struct WheelData;

// The helper items and wheels of the player's castle: which there are, how far the player has come with each, and
// what is equipped. Nobody is asked for coins here: whoever sells a step takes them first.
class UtilitiesController : public MonoSingleton<UtilitiesController> {
public:
    using Wheel = std::shared_ptr<WheelData>;
    using Helper = std::shared_ptr<HelperItemSO>;

    // The game's own, unless they were set before.
    std::vector<Helper> helperItemsData;
    std::vector<Wheel> wheelsData;  // the first is everybody's
    int helperItemMaxLevel = 5, wheelMaxLevel = 5;
    // One for each of them, in their order.
    std::vector<HelperItemSaveData> helperItemsSaveData;
    std::vector<WheelSaveData> wheelsSaveData;
    UtilitiesEquippedSaveData equippedSaveData;
    bool utilitiesAvailable = false;
    int highestForgeUnlockLevel = 0;
    int reachedForgeLevel = 0;  // told by the forge

    const std::vector<Helper>& GetHelperItemDatas() const { return helperItemsData; }
    const std::vector<Wheel>& GetWheelsData() const { return wheelsData; }
    std::vector<Helper> GetOffensiveHelperItemsData() const { return HelpersOf(HelperItemType::Offensive); }
    std::vector<Helper> GetDefensiveHelperItemData() const { return HelpersOf(HelperItemType::Defensive); }
    // None when there is no such thing.
    Helper GetHelperItemData(const std::string& id) const;
    Wheel GetWheelData(const std::string& wheelId) const;
    HelperItemSaveData* GetHelperItemSaveData(const std::string& id);
    HelperItemSaveData* GetHelperItemSaveData(const HelperItemSO& helper) { return GetHelperItemSaveData(helper.ID); }
    WheelSaveData* GetWheelSaveData(const std::string& wheelId);
    WheelSaveData* GetWheelSaveData(const WheelData& wheelData);
    int GetHelperItemMaxLevel() const { return helperItemMaxLevel; }
    int GetWheelMaxLevel() const { return wheelMaxLevel; }
    int GetHighestForgeUnlockLevel() const { return highestForgeUnlockLevel; }

    // What the player takes into battle. Levels are 0 where nothing is equipped.
    const UtilitiesEquippedSaveData& GetUtilitiesEquippedSaveData() const { return equippedSaveData; }
    const std::optional<std::string>& GetEquippedOffensiveHelperItemId() const {
        return equippedSaveData.offensiveHelperItem;
    }
    const std::optional<std::string>& GetEquippedDefensiveHelperItemId() const {
        return equippedSaveData.defensiveHelperItem;
    }
    const std::string& GetEquippedWheelId() const { return equippedSaveData.wheelId; }
    int GetEquippedOffensiveLevel() { return LevelOf(equippedSaveData.offensiveHelperItem); }
    int GetEquippedDefensiveLevel() { return LevelOf(equippedSaveData.defensiveHelperItem); }
    int GetEquippedWheelLevel();
    Helper GetEquippedOffensiveHelperItemData() const;
    Helper GetEquippedDefensiveHelperItemData() const;
    // The first wheel when there is none of the saved name.
    Wheel GetEquippedWheelData() const;
    void SetEquippedOffensiveHelperItem(const std::string& id);
    void SetEquippedDefensiveHelperItem(const std::string& id);
    void SetEquippedWheelType(const std::string& wheelId);

    // Progress is saved at once. `place` and `type` are for the reports.
    void DiscoverHelperItem(const std::string& id);
    void UnlockHelperItem(const std::string& id, const std::string& type, const std::string& place);
    void UpgradeHelperItem(const std::string& id, const std::string& type, const std::string& place);
    void DiscoverWheel(const std::string& wheelId);
    void UnlockWheel(const std::string& wheelId, const std::string& place = "");
    void UpgradeWheel(const std::string& wheelId, const std::string& place = "");
    void SetWheelLevel(const std::string& wheelId, int level);
    // What the forge had reached before it came into the game.
    void UnlockNewlyAddedUtilities(int forgeLevel);
    void SaveHelperItemsData() const;
    void SaveWheelsData() const;

    bool AnyLevelsAvailableForHelperItem(const std::string& id);
    bool AnyLevelsAvailableForWheel(const std::string& wheelId);
    // Whether the player can pay the next step.
    bool HelperItemUpgradeAvailable(const std::string& id);
    bool WheelUpgradeAvailable(const std::string& wheelId);
    bool AnyUpgradesAvailableForHelperItems(HelperItemType type);
    bool AnyUpgradesAvailableForWheels();
    bool AnyUpgradesAvailable() { return GetNumberOfUpgradesAvailable() > 0; }
    int GetNumberOfUpgradesAvailable();
    int GetTotalNumberOfUpgradesYetToGet() const;
    // Opponents only carry what the player has heard of.
    std::vector<std::string> GetPossibleHelperItemIdsForOpponent(HelperItemType type);

    bool UtilitiesAvailable() const { return utilitiesAvailable; }
    void MakeUtilitiesAvailable();

protected:
    void OnInitialized() override;

private:
    std::vector<Helper> HelpersOf(HelperItemType type) const;
    int LevelOf(const std::optional<std::string>& helper);
    void SaveEquipped() const;
};
