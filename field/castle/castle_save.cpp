#include "field/castle/castle_save.h"

#include "core/save/save_controller.h"
#include "field/castle/castle_build_elements.h"

namespace {

constexpr const char* key = "PlayerCastle";

}  // namespace

std::optional<CastleGrid> CastleSave::Load() {
    auto save = SaveController::Instance();
    if (!save || !save->Exists(key)) return {};
    const auto grid = CastleGrid::FromRows(save->Load<CastleGrid::Rows>(key, false), CastleBuildElements::Levels());
    if (grid.IsEmpty()) return {};  // nobody could build on it
    return grid;
}

void CastleSave::Save(const CastleGrid& grid) {
    if (auto save = SaveController::Instance()) save->Save(key, false, grid.ToRows());
}
