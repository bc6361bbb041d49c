#pragma once
#include <memory>
#include <vector>

#include "core/mono_singleton.h"
#include "progression/utilities_save_data.h"

struct WheelData;

// The wheels the player's castle can drive on, and what is equipped. Nobody is asked for coins
// here: whoever sells a step takes them first.
class UtilitiesController : public MonoSingleton<UtilitiesController> {
public:
    using Wheel = std::shared_ptr<WheelData>;

    std::vector<Wheel> wheelsData;  // the game's own, unless they were set before; the first is everybody's
    int wheelMaxLevel = 5;
    std::vector<WheelSaveData> wheelsSaveData;  // one for each wheel, in their order
    std::vector<HelperItemSaveData> helperItemsSaveData;
    UtilitiesEquippedSaveData equippedSaveData;
    bool utilitiesAvailable = false;

    const std::vector<Wheel>& GetWheelsData() const { return wheelsData; }
    // None when there is no such wheel.
    Wheel GetWheelData(const std::string& wheelId) const;
    WheelSaveData* GetWheelSaveData(const std::string& wheelId);
    WheelSaveData* GetWheelSaveData(const WheelData& wheelData);
    // The first wheel when there is none of the saved name.
    Wheel GetEquippedWheelData() const;
    const std::string& GetEquippedWheelId() const { return equippedSaveData.wheelId; }
    int GetEquippedWheelLevel();
    int GetWheelMaxLevel() const { return wheelMaxLevel; }
    HelperItemSaveData* GetHelperItemSaveData(const std::string& id);

    void SetEquippedWheelType(const std::string& wheelId);
    void DiscoverWheel(const std::string& wheelId);
    void UnlockWheel(const std::string& wheelId);
    void UpgradeWheel(const std::string& wheelId);
    void SetWheelLevel(const std::string& wheelId, int level);
    // What the forge has reached before the wheel came into the game.
    void UnlockNewlyAddedUtilities(int forgeLevel);
    // Whether the player can pay the wheel's next step.
    bool WheelUpgradeAvailable(const std::string& wheelId);
    bool AnyUpgradesAvailableForWheels();

    bool UtilitiesAvailable() const { return utilitiesAvailable; }
    void MakeUtilitiesAvailable();

protected:
    void OnInitialized() override;

private:
    void LoadWheels();
    void SaveWheelsData() const;
};
