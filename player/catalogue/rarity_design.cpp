#include "player/catalogue/rarity_design.h"

#include "engine/base/class_state.h"
#include "engine/base/log.h"
#include "engine/data/paths.h"
#include "engine/data/record.h"

namespace {

struct File {
    std::vector<RarityDesign> rarities;
    static void Fields(auto& field) { field("rarities", &File::rarities); }
};

ClassState<File> designs;

}  // namespace

Ref<RarityDesign> RarityDesign::Of(RarityType rarity) {
    const std::string name = "config/rarities.json";
    if (designs->rarities.empty())
        Log::Guard("Reading the rarities", [&] { *designs = FromText<File>(ReadResource(name).value(), name); });
    for (RarityDesign& design : designs->rarities)
        if (design.rarityType == rarity) return &design;
    return nullptr;
}
