#pragma once
#include <map>

#include "core/mono_singleton.h"

namespace Ravelok::HumanLikeBots {

struct HumanLikeBotProfile;

// In some battles the opponent learns from its misses like a person does: it always misses to
// the same side, and less with every shot of the same unit. Units are counted as in the
// enemy's roster.
class HumanLikeAimAdaptation : public MonoSingleton<HumanLikeAimAdaptation> {
public:
    bool IsAdaptationActive() const { return isAdaptationActive; }
    // Once for each battle.
    bool ShouldTriggerAdaptation(const HumanLikeBotProfile* profile);
    float GetAimOffsetMultiplier(const HumanLikeBotProfile* profile, int unitIndex) const;
    Vec3 GetAdaptationOffsetDirection() const { return isAdaptationActive ? adaptationOffsetDirection : Vec3(); }
    void RecordShot(int unitIndex) { ++unitShotCount[unitIndex]; }
    // The unit to go on with, or -1.
    int GetPreferredAdaptationUnit(const HumanLikeBotProfile* profile, int currentUnitCount);
    void OnUnitDied(int unitIndex);
    void ResetForNewBattle();

protected:
    void OnInitialized() override { ResetForNewBattle(); }

private:
    int ShotsOf(int unitIndex) const;

    std::map<int, int> unitShotCount;
    bool isAdaptationActive = false;
    int adaptationUnitIndex = -1;
    Vec3 adaptationOffsetDirection;
};

}  // namespace Ravelok::HumanLikeBots
