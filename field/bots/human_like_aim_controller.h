#pragma once
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "core/mono_singleton.h"
#include "engine/base/class_state.h"
#include "field/bots/block_sampling_log.h"
#include "field/bots/human_like_bot_profile.h"
#include "field/bots/human_like_config.h"
#include "field/bots/power_up_decision_log.h"

class Agent;
class CastleManager;
class PowerUpController;
struct UnitData;
enum class Boosts;
enum class CastleShotType;

namespace Ravelok::HumanLikeBots {

// Plays the turns of an opponent that feels like a person: it thinks for a moment, chooses a
// unit and what to hit with it, misses by a little, makes use of what there is to win on the
// way, and fires. Its units are counted as in the enemy's roster.
class HumanLikeAimController : public MonoSingleton<HumanLikeAimController> {
public:
    struct TargetResult {
        Vec3 position;
        std::string targetType;
    };
    using Profile = HumanLikeBotProfile;
    using Units = std::vector<Ref<Agent>>;
    using Objects = std::vector<Ref<SceneObject>>;

    void StartAim();
    void StopAim() { turn.Stop(); }
    void ResetForNewBattle();
    static bool DecideCastleDestructionMode(const Profile* profile, const HumanLikeConfig& config);

    // What to hit.
    TargetResult SelectTargetAdvanced(const Profile* profile, const Units& exposedUnits, const HumanLikeConfig& config,
                                      const UnitData* firingUnitData);
    Vec3 SelectTarget(const Profile* profile, const Units& exposedUnits);
    static float GetBottomChunkPriority(const Profile* profile, const HumanLikeConfig& config);
    static Ref<Agent> GetHighValueExposedUnit(const Units& exposedUnits, const HumanLikeConfig& config);
    static Ref<Agent> SelectExposedUnit(const Units& exposedUnits, const Profile* profile);
    static CastleShotType ResolveCastleShotPreference(const UnitData* unitData);

    // Places on a castle. A block stands when enough of its wall is left; the floor, which outlasts all walls, and
    // what is falling don't count.
    static bool IsWallAt(Vec2 point);
    static bool IsBlockValid(Vec2 point, const char* blockType = "BottomChunk");
    // The last 20 of them, the newest at the end.
    static const std::vector<BlockSamplingLog>& BlockSamplingLogs() { return *blockSamplingLogs; }
    static void ClearBlockSamplingLogs() { blockSamplingLogs->clear(); }
    static std::vector<Vec3> GetBottomChunkPositions(const CastleManager& castle);
    static Vec3 GetBottomChunkTarget(CastleManager& castle, const Profile* profile);
    static Vec3 GetSpecialChunkTarget(CastleManager& castle);
    std::optional<Vec3> TryGetUnderLeveledBlock(CastleManager& castle);
    // Or a place where such blocks often are.
    Vec3 GetUnderLeveledBlockTarget(CastleManager& castle, const Profile* profile);
    static std::optional<Vec3> TryGetRightSideNonSpecialChunk(CastleManager& castle);
    static Vec3 GetTopCastleTarget(CastleManager& castle);
    static std::optional<Vec3> GetDeepInsideCastleTarget(CastleManager& castle);
    static Vec3 GetRandomCastleTarget(CastleManager& castle);
    static Vec3 GetFrontCenterCastleTarget(CastleManager& castle);

    // Who fires.
    int SelectFiringUnit(const Profile* profile, bool forCastleDestruction);
    // Plain choices among all units; where there is none, the first.
    static int SelectLegendaryUnit();  // -1 without any
    int SelectHighestPriorityUnit();
    int SelectDifferentUnit();
    const std::string& GetLastUnitSelectionReason() const { return lastUnitSelectionReason; }
    int GetLastUsedUnitIndex() const { return lastUsedUnitIndex; }

    // How far it misses.
    static Vec3 CalculateAimOffset(const Profile* profile, const HumanLikeConfig& config, int unitIndex);
    // At most, in its last shot.
    static float GetLastCalculatedMaxOffset() { return lastCalculatedMaxOffset; }

    // Whether the shot passes by there.
    static bool WouldTrajectoryHitTransform(Vec3 start, Vec3 target, const Ref<SceneObject>& object, int unitIndex);
    static bool WouldTrajectoryHitTransforms(Vec3 start, Vec3 target, const Objects& objects, int unitIndex);
    // The first of them that a shot of the first unit would pass.
    static Ref<SceneObject> GetTrajectoryHitTransform(Vec3 start, Vec3 target, const Objects& objects);

    // Bends the aim so that the shot passes through a gate that multiplies it, and misses one
    // that takes it away.
    struct GateAim {
        Vec3 point;
        bool adjusted = false;
        std::string text;  // for the log
    };
    static GateAim AdjustForGroundPowerUps(Vec3 start, Vec3 target, const Profile* profile, int unitIndex);

    // What moves between the castles: whether the shot would meet it, fired now.
    struct PowerUpInterceptionPrediction {
        bool canIntercept = false;
        float projectileTravelTime = 0;
        float predictedPowerUpY = 0, trajectoryY = 0;
        Vec3 interceptPosition;
    };
    static PowerUpInterceptionPrediction PredictPowerUpInterception(Vec3 start, Vec3 target, const Objects& objects,
                                                                    int unitIndex);
    static float PredictPowerUpYPosition(const PowerUpController& flying, float timeDelta);
    static Vec3 TryGetLowerTargetForPowerUp(Vec3 currentTarget);
    // Where it is, when it is one that adds something.
    static std::optional<Vec3> TryGetPowerUpTarget();
    static std::optional<Boosts> GetBoostTypeFromPowerUp(const Ref<SceneObject>& powerUp);
    // The one that makes most of a bigger blast, or -1.
    static int GetBestUnitForExplosionRadius(const Units& units);
    // One for each turn, the last at the end.
    static const std::vector<PowerUpDecisionLog>& PowerUpDecisionLogs() { return *powerUpDecisionLogs; }
    static void ClearPowerUpDecisionLogs() { powerUpDecisionLogs->clear(); }

protected:
    void OnInitialized() override { ResetForNewBattle(); }

private:
    struct HurtRecord {
        Ref<Agent> unit;
        float health = 0;
    };

    // What it has in mind in this turn.
    struct Plan {
        std::shared_ptr<const Profile> profile;  // none: it has no character
        int unitIndex = 0;
        TargetResult target;
        Vec3 aim;
        bool isBentForGate = false;
    };

    static void Remember(const BlockSamplingLog& log);
    Routine PickTargetAndShoot();
    void ChooseUnitAndTarget();
    void TryAnotherUnit(const Units& exposed);
    static float MostOffset(const Profile& profile, const HumanLikeConfig& config);
    void Aim();
    void BendForGates();
    void Fire();
    Routine HandleManualTriggerAfterDelay(std::string unitId, float delay);
    void LogAimDecision(Vec3 offset) const;
    void JudgePoisoneer();
    void RememberHealths();
    static std::optional<Vec3> MuzzleOf(int unitIndex);

    Routine HandleFlyingPowerUp();
    void DecideAboutPowerUp(std::optional<Boosts> boost);
    void UseBiggerBlast();
    void SkipPowerUp(const std::string& reason);
    bool ShallAvoidPowerUp() const;
    bool ShallTargetPowerUp();
    Routine HandlePowerUpTargeting(Ref<PowerUpController> flying);
    float WatchPowerUp(const Objects& targets, const Objects& avoids, float waited);
    void CommitDecision();
    static float HalfHeight(const SceneObject& object);

    std::optional<int> SelectForSituation(const Profile* profile);
    std::optional<int> SelectAgainstDefense();
    int SelectUnitByStrategy(const Profile* profile, bool forCastleDestruction);
    std::vector<int> GetValidUnitIndices(bool forCastleDestruction) const;

    static inline int currentRound = 0;  // shots of the opponent in this battle
    static inline float lastCalculatedMaxOffset = 0;
    bool modeDecided = false, isCastleDestructionMode = false;
    std::string lastSelectedUnitCardID;
    bool poisoneerShouldRepeat = false, poisoneerShouldSkip = false;
    std::vector<HurtRecord> prePoisoneerUnitHealths;
    std::set<std::pair<int, int>> destroyedBlocks;  // row and column of those seen gone
    int lastUsedUnitIndex = -1;
    std::string lastUnitSelectionReason;
    Plan plan;
    PowerUpDecisionLog decision;
    bool isTargetingPowerUp = false;  // the shot will probably meet it
    static inline ClassState<std::vector<PowerUpDecisionLog>> powerUpDecisionLogs;
    static inline ClassState<std::vector<BlockSamplingLog>> blockSamplingLogs;
    RoutineHandle turn;
};

}  // namespace Ravelok::HumanLikeBots
