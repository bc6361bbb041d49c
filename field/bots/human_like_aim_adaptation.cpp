#include "field/bots/human_like_aim_adaptation.h"

#include <algorithm>
#include <cmath>

#include "engine/math/angle.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "field/bots/human_like_bot_controller.h"
#include "field/bots/human_like_bot_profile.h"
#include "field/bots/human_like_config.h"

namespace Ravelok::HumanLikeBots {

void HumanLikeAimAdaptation::ResetForNewBattle() {
    unitShotCount.clear();
    isAdaptationActive = false;
    adaptationUnitIndex = -1;
    adaptationOffsetDirection = {};
}

bool HumanLikeAimAdaptation::ShouldTriggerAdaptation(const HumanLikeBotProfile* profile) {
    if (!profile) return false;
    const HumanLikeConfig& config = HumanLikeConfig::Instance();
    const float chance = profile->IsWinning() ? config.hardBotAimAdaptationChance : config.easyBotAimAdaptationChance;
    isAdaptationActive = Random::Value() < chance && HumanLikeBotController::Config().aimConfig.enableAimAdaptation;
    if (isAdaptationActive) {
        float angle = Random::Range(0.f, 2 * Pi);
        adaptationOffsetDirection = {std::cos(angle), 0.5f * std::sin(angle)};
    }
    return isAdaptationActive;
}

int HumanLikeAimAdaptation::ShotsOf(int unitIndex) const {
    auto found = unitShotCount.find(unitIndex);
    return found == unitShotCount.end() ? 0 : found->second;
}

float HumanLikeAimAdaptation::GetAimOffsetMultiplier(const HumanLikeBotProfile* profile, int unitIndex) const {
    if (!profile || !isAdaptationActive) return 1;
    const HumanLikeConfig& config = HumanLikeConfig::Instance();
    float first = profile->IsWinning() ? config.hardBotInitialAimMultiplier : config.easyBotInitialAimMultiplier;
    float rate = profile->IsWinning() ? config.hardBotAimCorrectionRate : config.easyBotAimCorrectionRate;
    return std::max(1.f, Lerp(first, 1, float(ShotsOf(unitIndex)) * rate));
}

int HumanLikeAimAdaptation::GetPreferredAdaptationUnit(const HumanLikeBotProfile* /*profile*/, int currentUnitCount) {
    if (currentUnitCount == 0 || !isAdaptationActive) return -1;
    bool isThere = adaptationUnitIndex >= 0 && adaptationUnitIndex < currentUnitCount;
    if (!isThere || ShotsOf(adaptationUnitIndex) >= HumanLikeConfig::Instance().aimAdaptationMaxReuse)
        adaptationUnitIndex = Random::Range(0, currentUnitCount);
    return adaptationUnitIndex;
}

void HumanLikeAimAdaptation::OnUnitDied(int unitIndex) {
    unitShotCount.erase(unitIndex);
    if (unitIndex == adaptationUnitIndex) adaptationUnitIndex = -1;
}

}  // namespace Ravelok::HumanLikeBots
