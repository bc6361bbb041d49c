#include "player/catalogue/rarity_design.h"

#include "engine/base/class_state.h"
#include "engine/data/assets.h"

namespace {

struct File {
    std::vector<RarityDesign> rarities;
    static void Fields(auto& field) { field("rarities", &File::rarities); }
};

ClassState<std::shared_ptr<File>> designs;

}  // namespace

Ref<RarityDesign> RarityDesign::Of(RarityType rarity) {
    if (!*designs) *designs = Assets<File>::Load("config/rarities");
    if (!*designs) return nullptr;
    for (RarityDesign& design : (*designs)->rarities)
        if (design.rarityType == rarity) return &design;
    return nullptr;
}
