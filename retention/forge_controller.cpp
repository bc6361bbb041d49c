/*
 * Loads the forge's progress at the start and saves it after each point earned; without a save
 * controller it counts in memory only.
 */
#include "retention/forge_controller.h"

#include "core/save/save_controller.h"

void ForgeController::OnInitialized() {
    if (auto save = SaveController::Instance()) progress = save->Load<Progress>("Progress", false);
}

void ForgeController::StoreExp() {
    ++progress.storedExp;
    if (auto save = SaveController::Instance()) save->Save("Progress", false, progress);
}
