#pragma once
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "core/global_events.h"
#include "core/mono_singleton.h"
#include "engine/math/vector.h"

class Agent;
struct CardData;
class CastleManager;
struct UnitData;

// The two rosters of a battle: who fights, who is chosen, who is left.
class UnitsController : public MonoSingleton<UnitsController> {
public:
    // Those who live, in the order in which they came.
    std::vector<Ref<Agent>> playerUnits, enemyUnits;
    const std::vector<Ref<Agent>>& UnitsOf(PlayingSide side) const;
    const std::vector<Ref<Agent>>& OpponentsOf(PlayingSide side) const { return UnitsOf(OpponentOf(side)); }

    // The bot's units for the next match. The first list holds card ids and goes before any other choice.
    std::vector<std::string> overrideEnemyBotUnitIds;
    std::vector<Ref<UnitData>> enemyUnitsToSpawn;
    std::vector<std::shared_ptr<CardData>> determinedOpponentUnits;
    int enemyIndex = 0;          // how many of them have come
    int tutorialEnemyIndex = 0;  // in the first matches they come in the order of the catalogue

    // Set by the scene.
    Ref<SceneObject> unitSelectorGO;  // the template of a button
    Ref<SceneObject> unitSelectorParent;
    Ref<SceneObject> selectedUnitPointer;
    Vec2 selectedUnitShowOffset{0, 1.6f};

    std::vector<Ref<SceneObject>> unitSelectors;  // a button for each of the player's units, in their order
    int selectedPlayerUnit = 0;                   // may lie past the end: then the last one is meant
    Ref<SceneObject> previousSelectedUnit;        // the pointer follows it

    // Before a match.
    void DetermineEnemyUnitsToSpawn();
    bool TryApplyEnemyDeckOverride();
    int DetermineOpponentUnitLevel() const;
    static bool IsUnitOwnedByPlayer(const std::string& cardID);

    // An index of -1 asks for the bot's next unit, any other one is that of the catalogue.
    void SpawnUnit(Ref<SceneObject> spawnPoint, PlayingSide playingSide, int unitIndex, Ref<SceneObject> parent);
    void RemoveAllUnits();
    void InitUnitsOnBeginMatch();

    // The player's choice.
    void SelectUnit(Ref<SceneObject> unit);
    int GetSelectedPlayerUnit();
    std::string GetSelectedPlayerUnitID();
    void ShowUnitSelectorTriggered(int index);
    void SetSelectedUnitShowPosition(Vec2 unitPos);
    void ShowSelectedUnitPointer(bool show);
    void ShowUnitsSelection(bool show);
    void ShowSelectTutorial();
    void RefreshAndShowShotsLeft();
    void UpdateUnitSelectorGridLayout();

    // A dead unit's shots go to the others of its side.
    void UnitKilled(Ref<SceneObject> unit);
    void DistributeToPlayer(int amount);
    void DistributeToEnemy(int amount);

    // Units that the walls no longer hide.
    std::vector<Ref<Agent>> GetAllExposed(PlayingSide side) const;
    static bool IsExposed(Ref<Agent> agent, PlayingSide playingSide);
    static std::vector<Vec2> GetPointsOnCastle(Ref<CastleManager> castle);
    static bool IsPointOnCastle(Ref<CastleManager> castle, Vec2 point);
    static std::vector<Vec2> GetPointsOnTower();

    float GetUnitEffectiveDamage(Ref<Agent> agent) const;
    float ComputeAverageDamage(const std::vector<Ref<Agent>>& units) const;
    static float ComputeAverageHealth(const std::vector<Ref<Agent>>& units);
    float GetAverageDamageForPlayerUnits() const { return ComputeAverageDamage(playerUnits); }
    float GetAverageDamageForEnemyUnits() const { return ComputeAverageDamage(enemyUnits); }
    float GetAverageHealthForPlayerUnits() const { return ComputeAverageHealth(playerUnits); }
    float GetAverageHealthForEnemyUnits() const { return ComputeAverageHealth(enemyUnits); }
    // Both tell the average health of the other side.
    float GetAverageDamageForSide(PlayingSide opposingSide) const { return GetAverageHealthForSide(opposingSide); }
    float GetAverageHealthForSide(PlayingSide opposingSide) const;

    bool VampireHealUnits(PlayingSide playingSide);

    void OnFrame() override;

protected:
    void OnInitialized() override;

private:
    using Deck = std::vector<Ref<UnitData>>;

    bool TakeHumanLikeDeck();
    void TakeClassicDeck();
    void MixInLegends(Deck& deck) const;
    void DealCards(const Deck& deck, int count);

    Ref<UnitData> NextEnemyUnit();
    void AddEnemyUnit(Ref<Agent> agent, const UnitData& data);
    void AddPlayerUnit(Ref<Agent> agent, Ref<UnitData> data);
    void OutlineChosenUnit() const;
    void BookEnemyDeath(Ref<Agent> agent);
    void BookPlayerDeath(Ref<Agent> agent);

    std::unordered_map<Ref<Agent>, int> gainedShots;  // since the buttons were last refreshed
};
