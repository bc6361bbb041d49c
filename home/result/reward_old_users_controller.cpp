#include "home/result/reward_old_users_controller.h"

#include "core/save/save_controller.h"
#include "engine/data/preferences.h"
#include "engine/ui/ui_particles.h"
#include "home/progression/cashier.h"
#include "home/shell/top_bar_panel.h"
#include "ui/panel_controller.h"
#include "ui/pop_up.h"

namespace {

constexpr const char* claimedKey = "ClaimedCompensation";

}  // namespace

// A restart must not open the purse again.
bool RewardOldUsersController::IsClaimed() const {
    return hasClaimed || SaveController::Instance()->Load<bool>(claimedKey, false);
}

bool RewardOldUsersController::OfferPresent() {
    if (!OldUsersRewardPopUp || IsClaimed() || !Preferences::Device().Has(OldSaveKey)) return false;
    OldUsersRewardPopUp->Open();
    return true;
}

void RewardOldUsersController::Reward1000Gems() {
    if (IsClaimed()) return;
    hasClaimed = true;
    SaveController::Instance()->Save(claimedKey, false, true);
    Cashier::Hand({RewardType::Gem, 1000}, {PlacementType::OldUsersCompensation});
    if (gemsParticleImage) {
        if (auto bar = PanelController::Find<TopBarPanel>())
            gemsParticleImage->target = bar->GetCurrencyIconRect(CurrencyType::Gems);
        gemsParticleImage->Play();
    }
    Preferences::Device().Delete(OldSaveKey);
}
