#pragma once
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "bots/human_like_bot_profile.h"
#include "bots/human_like_config.h"
#include "core/mono_singleton.h"

class Agent;
class CastleManager;
struct UnitData;
enum class CastleShotType;

namespace Ravelok::HumanLikeBots {

// Plays the turns of an opponent that feels like a person: it thinks for a moment, chooses a
// unit and what to hit with it, misses by a little, and fires.
class HumanLikeAimController : public MonoSingleton<HumanLikeAimController> {
public:
    struct TargetResult {
        Vec3 position;
        std::string targetType;
    };
    using Profile = HumanLikeBotProfile;
    using Units = std::vector<Ref<Agent>>;

    void StartAim();
    void StopAim() { turn.Stop(); }
    void ResetForNewBattle();

    // What to hit.
    TargetResult SelectTargetAdvanced(const Profile* profile, const Units& exposedUnits, const HumanLikeConfig& config,
                                      const UnitData* firingUnitData);
    static float GetBottomChunkPriority(const Profile* profile, const HumanLikeConfig& config);
    static Ref<Agent> GetHighValueExposedUnit(const Units& exposedUnits, const HumanLikeConfig& config);
    static Ref<Agent> SelectExposedUnit(const Units& exposedUnits, const Profile* profile);
    static CastleShotType ResolveCastleShotPreference(const UnitData* unitData);

    // Places on a castle. A block stands when enough of its wall is left.
    static bool IsBlockValid(Vec2 point);
    static std::vector<Vec3> GetBottomChunkPositions(const CastleManager& castle);
    static Vec3 GetBottomChunkTarget(CastleManager& castle, const Profile* profile);
    static Vec3 GetSpecialChunkTarget(CastleManager& castle);
    std::optional<Vec3> TryGetUnderLeveledBlock(CastleManager& castle);
    static std::optional<Vec3> TryGetRightSideNonSpecialChunk(CastleManager& castle);
    static Vec3 GetTopCastleTarget(CastleManager& castle);
    static std::optional<Vec3> GetDeepInsideCastleTarget(CastleManager& castle);
    static Vec3 GetRandomCastleTarget(CastleManager& castle);
    static Vec3 GetFrontCenterCastleTarget(CastleManager& castle);

    // Who fires: an index of the enemy's roster.
    int SelectFiringUnit(const Profile* profile, bool forCastleDestruction);
    const std::string& GetLastUnitSelectionReason() const { return lastUnitSelectionReason; }
    int GetLastUsedUnitIndex() const { return lastUsedUnitIndex; }

    // How far it misses.
    static Vec3 CalculateAimOffset(const Profile* profile, const HumanLikeConfig& config, int unitIndex);

protected:
    void OnInitialized() override { ResetForNewBattle(); }

private:
    struct HurtRecord {
        Ref<Agent> unit;
        float health = 0;
    };

    Routine PickTargetAndShoot();
    TargetResult TryAnotherUnit(int& unitIndex, TargetResult former, const Profile* profile, const Units& exposed);
    void JudgePoisoneer();
    void RememberHealths();

    std::optional<int> SelectForSituation(const Profile* profile);
    int SelectUnitByStrategy(const Profile* profile, bool forCastleDestruction);
    std::vector<int> GetValidUnitIndices(bool forCastleDestruction) const;

    static inline int currentRound = 0;  // shots of the opponent in this battle
    bool modeDecided = false;
    std::string lastSelectedUnitCardID;
    bool poisoneerShouldRepeat = false, poisoneerShouldSkip = false;
    std::vector<HurtRecord> prePoisoneerUnitHealths;
    std::set<std::pair<int, int>> destroyedBlocks;  // row and column of those seen gone
    int lastUsedUnitIndex = -1;
    std::string lastUnitSelectionReason;
    RoutineHandle turn;
};

}  // namespace Ravelok::HumanLikeBots
