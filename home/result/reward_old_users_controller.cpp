#include "home/result/reward_old_users_controller.h"

#include "core/save/save_controller.h"
#include "engine/ui/ui_particles.h"
#include "player/purse/currency_controller.h"

void RewardOldUsersController::Reward1000Gems() {
    auto save = SaveController::Instance();
    // A restart must not open the purse again.
    if (hasClaimed || save->Load<bool>("ClaimedCompensation", false)) return;
    hasClaimed = true;
    save->Save("ClaimedCompensation", false, true);
    CurrencyController::Instance()->ChangeAmount(CurrencyType::Gems, 1000, PlacementType::OldUsersCompensation);
    if (gemsParticleImage) gemsParticleImage->Play();
}
