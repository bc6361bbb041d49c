#include "player/catalogue/rarity_design.h"

#include <algorithm>

#include "engine/base/class_state.h"
#include "engine/data/assets.h"

namespace {

struct File {
    std::vector<RarityDesign> rarities;
    static void Fields(auto& field) { field("rarities", &File::rarities); }
    void Check() const { OwnFiles::ExpectSome(rarities, "rarities"); }
};

ClassState<std::shared_ptr<File>> designs;

}  // namespace

Ref<RarityDesign> RarityDesign::Of(RarityType rarity) {
    if (!*designs) *designs = Assets<File>::Load("config/rarities");
    if (!*designs || (*designs)->rarities.empty()) return nullptr;
    auto& all = (*designs)->rarities;
    const auto found = std::ranges::find(all, rarity, &RarityDesign::rarityType);
    return found == all.end() ? &all.front() : &*found;  // rather a plain tile than none
}
