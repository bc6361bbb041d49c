#pragma once
#include <array>
#include <vector>

#include "core/global_events.h"
#include "core/mono_singleton.h"
#include "engine/math/vector.h"

class Agent;
class BattleEnding;
class CanvasGroup;
class CastleEntrance;
class CastleManager;
class CastleMovement;
class EnemyCastleDrive;
class PoisonCloud;
class ShotsInAir;
class TurnClock;
struct UnitData;

// The turns of a battle, from the moment both castles stand until its end is shown: who plays, how long, when the
// last projectile of a shot has landed, and whether somebody has won. One lives for one battle.
//
// Sides are counted: 0 is the player on the left, 1 the enemy on the right, as in PlayingSide.
class BattleController : public MonoSingleton<BattleController> {
public:
    // Set by the scene.
    std::array<Ref<CastleManager>, 2> castles;
    std::array<Ref<CastleMovement>, 2> castleMovers;
    bool alwaysStartPlayerSide = false, alwaysStartEnemySide = false;
    Vec2 playerPositionOffset{1.5f, 0.5f};  // of the camera, from the chosen unit
    Ref<CanvasGroup> enemySideIndicator;
    Ref<TurnClock> clock;
    Ref<BattleEnding> ending;
    Ref<SceneObject> towerPosition;
    // How a battle is won, page by page. Only developers have it.
    Ref<SceneObject> tutorialExplanationScreen;
    std::vector<Ref<SceneObject>> explanationScreens;
    Ref<SceneObject> offScreenTarget;  // stays at the enemy castle, for an arrow that points at it

    Ref<ShotsInAir> shots;
    float unitZoomInDistance = 6;

    int currentPlayerIndex = 0;
    int turnCounter = 0;  // shots that have ended
    bool matchStarted = false;
    bool playerReady = false, enemyReady = false;
    bool isFirstTime = false;  // nobody has had a turn yet
    bool alreadyCheckedTurnStart = false, checkedForPowerUp = false;
    int groundPowerUpIndex = 0;
    bool canSelectPlayerUnit = false;
    bool shotInProgress = false;
    // Whoever acts between two turns asks for this many seconds.
    float additionalDelayAfterTurnEnd = 0;
    bool aboutToUseAdrenalin = false;
    std::vector<Ref<PoisonCloud>> poisonCloudsEnemy, poisonCloudsPlayer;  // by the side that they hurt
    int playerPixelCount = 0, enemyPixelCount = 0;                        // of the castles when they were new
    int startingEnemyUnitsAmount = 0;
    int shotsTaken = 0;
    bool endedMatch = false;

    static inline Event<> onCastlesReady;  // both stand, and are about to roll in
    static inline Event<bool> onDecided;   // the player has won, or lost; it is still to be shown
    static inline Event<bool> onEnded;     // all has been shown
    // The best unit of a victory is in view: its share of the castle's damage in percent, and its kills.
    static inline Event<const UnitData&, int, int> onMVPShown;

    PlayingSide CurrentSide() const { return PlayingSide(currentPlayerIndex); }
    // Between the castles.
    float Gap() const;
    // Something lies over the battle: touches and keys are meant for that.
    static bool IsCovered();

    // The course of a battle.
    void TriggerReady(Ref<CastleManager> castle);
    void TriggerBattle();
    void HidePlayerCastle();
    void ShowPlayerCastle();
    void ShowPlayerCastleWithDelay(float delay);

    void TriggerShoot();
    void ShotEnded();
    // A bot's shot may only be fired in the enemy's own turn.
    bool CanEnemyShoot() const;
    void OnSuccessfulBotShot();
    void AddPoisonCloud(Ref<PoisonCloud> cloud, PlayingSide victim);

    void RefreshCastlePixelAmount();
    void TriggerSelectedPlayerUnit(int index);
    void TriggerTimer(bool trigger);
    // Shows this page of the explanation. After the last one the opponent plays, if it is its turn.
    void TriggerExplanationTutorial(int index);

    // So that the units inside can be seen, and back again.
    void FadeWalls(PlayingSide side, bool faded, float seconds);

    void OnFrame() override;

protected:
    void OnInitialized() override;

private:
    Ref<CastleManager> Castle(PlayingSide side) const { return castles[size_t(side)]; }

    void Begin();
    int ChooseStartingSide() const;
    void SetRounds();

    // A turn's start.
    void StartTurn();
    Routine BeginTurn();
    bool IsBeaten(PlayingSide side) const;
    bool AreRoundsLimited() const;
    bool IsGameOver() const;
    bool IsOnlyShowing() const;
    void TellTurnStart();
    // What there is to win appears, and the camera shows it.
    Routine BringPowerUps();
    Routine ShowPlace(Vec2 place, float size);
    void HandOver();
    void StartPlayerTurn();
    Routine OpenPlayersCastle(bool first);
    void TriggerEnemyTurn();
    void StopTurnStart();

    // Its end.
    void CheckArmedUnit();
    void EndTurnWithoutShot();
    Routine PassTurn();
    void TickPoisonClouds();

    void ExpireTimer();

    Ref<CastleEntrance> entrance;
    Ref<EnemyCastleDrive> enemyDrive;
    Ref<Agent> armedUnit;  // the player's choice in this turn
    RoutineHandle turnStart, playersTurnStart, endOfTurn;
};
