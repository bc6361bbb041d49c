#include "devtools/debug_material_setter.h"

#include "engine/data/assets.h"
#include "field/battlefield/parallax_background_controller.h"

namespace {

// What this tool reads of the arenas.
struct PaintedArena {
    ArenaBackgroundSO background;
    static void Fields(auto& field) { field("background", &PaintedArena::background); }
};
struct PaintedArenas {
    static constexpr bool IsPart = true;
    std::vector<PaintedArena> arenas;
    static void Fields(auto& field) { field("arenas", &PaintedArenas::arenas); }
};

}  // namespace

Material* DebugMaterialSetter::GetTargetMaterial() {
    if (targetMaterialOverride) return targetMaterialOverride.get();
    const auto renderer = Get<SpriteRenderer>();
    if (!renderer) return nullptr;
    return useSharedMaterial ? renderer->material.get() : &renderer->Overrides();
}

bool DebugMaterialSetter::ApplyFromSO(const std::shared_ptr<const ArenaBackgroundSO>& background) {
    Material* values = GetTargetMaterial();
    if (!background || !values) return false;
    ParallaxBackgroundController::Write(*values, *background, background->mainMenuYOffsetWorld);
    return true;
}

std::shared_ptr<const ArenaBackgroundSO> DebugMaterialSetter::ReadBackground(int arena) {
    const auto list = Assets<PaintedArenas>::Load("config/arenas_dressing");
    if (!list || arena < 0 || arena >= int(list->arenas.size())) return nullptr;
    auto background = std::make_shared<ArenaBackgroundSO>(list->arenas[size_t(arena)].background);
    for (ArenaBackgroundLayer& layer : background->layers) layer.sprite = Sprite::Find(layer.picture);
    return background;
}
