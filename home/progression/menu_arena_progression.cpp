// How the menu shows the way through the arenas.
#include "engine/ui/ui_particles.h"
#include "field/battlefield/map_controller.h"
#include "home/progression/arenas/menu_arena_progress_tracker.h"
#include "home/progression/menu_panel.h"
#include "player/arenas/arena_data.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/catalogue/so_holder.h"

namespace {

constexpr float countSeconds = 0.5f;

}  // namespace

void MenuPanel::HandleArenaProgressionSetup() {
    auto progress = ArenaProgressionController::Instance();
    const auto record = progress->GetActiveArenaProgressConclusionData();
    const bool hasRecord = !record.IsEmpty();
    if (auto maps = MapController::Instance(); maps && !maps->maps.empty())
        maps->SetMainMenuMapForArena(hasRecord ? record.arenaIndex : progress->GetCurrentArenaIndex());
    if (!menuArenaProgressTracker) return;
    hasRecord ? menuArenaProgressTracker->SetData(record) : menuArenaProgressTracker->SetData(false);
}

void MenuPanel::HandleArenaProgression() {
    auto progress = ArenaProgressionController::Instance();
    const auto record = progress->GetActiveArenaProgressConclusionData();
    if (record.arenaIndex == -1 || !menuArenaProgressTracker || !menuArenaProgressTracker->IsActiveAndEnabled()) {
        return progress->ResetActiveArenaProgressConclusionDataInSession();
    }
    if (record.isArenaCompleted && record.extraTrophies > 0) {
        const int arena = progress->GetCurrentArenaIndex();
        const int start = SOHolder::Instance()->GetArenaData(arena).trophiesRequired;
        progress->SetActiveArenaProgressConclusionDataInSession(
            ArenaProgressConclusionData({arena, start, start + record.extraTrophies, false, 0}));
    } else {
        progress->ResetActiveArenaProgressConclusionDataInSession();
    }
    menuArenaProgressTracker->AnimateProgression(record, countSeconds);
}

bool MenuPanel::IsCountingTrophies() const {
    return menuArenaProgressTracker && menuArenaProgressTracker->IsCounting();
}

void MenuPanel::PlayConfetti() {
    if (confettiParticle) confettiParticle->Play();
}
