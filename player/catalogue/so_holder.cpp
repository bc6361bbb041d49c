#include "player/catalogue/so_holder.h"

#include <algorithm>

#include "engine/base/wrapped.h"
#include "engine/data/assets.h"
#include "player/arenas/arena_database.h"
#include "player/arenas/trophy_config_so.h"
#include "player/catalogue/rarity_design.h"

void SOHolder::OnInitialized() {
    if (!arenaDatabase) arenaDatabase = ArenaDatabase::Load();
    if (!trophyConfig) trophyConfig = Assets<TrophyConfigSO>::Load("config/trophies");
    if (!rarityDesigns.empty()) return;
    for (int rarity = 0; rarity <= int(RarityType::Legendary); ++rarity)
        rarityDesigns.push_back(RarityDesign::Of(RarityType(rarity)));
}

const std::vector<ArenaData>& SOHolder::GetArenas() const { return arenaDatabase->arenas; }
const ArenaData& SOHolder::GetArenaData(int index) const { return Wrapped(GetArenas(), index); }

const ArenaData& SOHolder::GetArenaDataByArenaIndex(int index) const {
    auto found = std::ranges::find(GetArenas(), index, &ArenaData::arenaIndex);
    return found == GetArenas().end() ? GetArenas().front() : *found;
}

Ref<RarityDesign> SOHolder::GetRarityDesign(int index) const { return Wrapped(rarityDesigns, index); }

Ref<RarityDesign> SOHolder::GetRarityDesign(RarityType rarityType) const {
    for (const auto& design : rarityDesigns)
        if (design->rarityType == rarityType) return design;
    return nullptr;
}
