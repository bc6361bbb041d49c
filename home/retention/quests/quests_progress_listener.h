#pragma once
#include <string>

#include "engine/object/ref.h"

class QuestController;

// The one place where the game tells what quests count. What improves something is saved at
// once, what happens in a battle at its end.
class QuestsProgressListener {
public:
    // From now on what happens in battles counts.
    static void FollowBattles(Ref<QuestController> quests);

    static void BattlePlayed();
    static void BattleWon();
    static void BattleLost();
    static void OnShotMade(const std::string& unitId);
    static void UnitAwardedMVP(const std::string& unitId);
    static void UnitDefeated();
    static void UnitDirectHit();
    static void DefeatedAllUnits();
    static void CastleDestroyed();
    static void ProjectileDuplicated();
    static void PowerupPickup();
    static void RVWatch();
    static void ChestOpened();
    static void UnitLevelUp();
    static void CastlePartLevelUp();
    static void ForgeLevelUp();
    static void GemsSpent(int amount);
    static void PurchaseInStore();
};
