#pragma once
#include <memory>
#include <vector>

#include "core/mono_singleton.h"

struct ArenaData;
struct ArenaDatabase;
struct RarityDesign;
enum class RarityType;
struct TrophyConfigSO;

// Hands out the records that many parts of the game share. Places in a list begin anew behind
// its end, and below 0 there is the first.
class SOHolder : public MonoSingleton<SOHolder> {
public:
    // The game's own, unless they were set before.
    std::shared_ptr<const ArenaDatabase> arenaDatabase;
    std::shared_ptr<const TrophyConfigSO> trophyConfig;
    std::vector<Ref<RarityDesign>> rarityDesigns;

    const TrophyConfigSO& GetTrophyConfig() const { return *trophyConfig; }
    const std::vector<ArenaData>& GetArenas() const;
    const ArenaData& GetArenaData(int index) const;
    // By its own number; the first arena when none has it.
    const ArenaData& GetArenaDataByArenaIndex(int index) const;
    Ref<RarityDesign> GetRarityDesign(int index) const;
    Ref<RarityDesign> GetRarityDesign(RarityType rarityType) const;

protected:
    void OnInitialized() override;
};
