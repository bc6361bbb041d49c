#include "home/retention/quests/quests_progress_listener.h"

#include "core/global_events.h"
#include "field/battle/feats.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/units/agent.h"
#include "home/retention/quests/quest_controller.h"
#include "player/cards/card_controller.h"
#include "player/catalogue/unit_data.h"

using enum QuestType;

namespace {

void Add(QuestType type, int amount = 1, bool forceSave = false) {
    if (auto quests = QuestController::Instance()) quests->AddProgress(type, amount, forceSave);
}
void AddAndSave(QuestType type, int amount = 1) { Add(type, amount, true); }

// One more for each quest of this type, daily ones first, whose own condition counts the unit.
template <class Quest>
void AddWhere(QuestType type, const std::string& unitId, bool (*counts)(Quest&, const std::string&)) {
    auto controller = QuestController::Instance();
    if (!controller) return;
    for (const auto* quests : {&controller->GetActiveDailyQuests(), &controller->GetActiveWeeklyQuests()})
        for (const auto& quest : *quests) {
            auto own = quest->questType == type ? dynamic_cast<Quest*>(quest.get()) : nullptr;
            if (own && counts(*own, unitId)) controller->AddProgress(quest, 1, false);
        }
}
void CompareConditionId(QuestType type, const std::string& unitId) {
    AddWhere<QuestWithConditionId>(type, unitId, [](auto& quest, const auto& id) { return quest.CompareId(id); });
}
void CheckUniqueList(QuestType type, const std::string& unitId) {
    AddWhere<QuestWithUniqueList>(type, unitId,
                                  [](auto& quest, const auto& id) { return quest.TryAddToUniqueList(id); });
}

// Who fired last has won the battle.
void CountWinningBlow() {
    auto projectiles = ProjectileController::Instance();
    auto shooter = projectiles ? projectiles->tempAgent : nullptr;
    if (shooter && shooter->unitData) CompareConditionId(DealWinningBlowWithUnit, shooter->unitData->cardID);
}

}  // namespace

void QuestsProgressListener::FollowBattles(Ref<QuestController> quests) {
    GlobalEvents::OnMatchStarted.Add(quests, BattlePlayed);
    Feats::onShotMade.Add(quests, OnShotMade);
    Feats::onDirectHit.Add(quests, UnitDirectHit);
    Feats::onUnitDefeated.Add(quests, UnitDefeated);
    Feats::onProjectileDuplicated.Add(quests, ProjectileDuplicated);
    Feats::onPowerUpTaken.Add(quests, PowerupPickup);
    Feats::onCastleDestroyed.Add(quests, CastleDestroyed);
    Feats::onAllUnitsDefeated.Add(quests, DefeatedAllUnits);
}

void QuestsProgressListener::BattlePlayed() { Add(PlayBattle); }

void QuestsProgressListener::BattleWon() {
    Add(WinBattle);
    Add(WinBattlesInARow);
    if (auto cards = CardController::Instance())
        for (const auto& card : cards->GetEquippedCards()) CompareConditionId(WinWithSpecificUnit, card->cardID);
}

void QuestsProgressListener::BattleLost() {
    if (auto quests = QuestController::Instance()) quests->ResetProgress(WinBattlesInARow);
}

void QuestsProgressListener::OnShotMade(const std::string& unitId) { CheckUniqueList(ShootWithDifferentUnits, unitId); }

void QuestsProgressListener::UnitAwardedMVP(const std::string& unitId) {
    CheckUniqueList(MVPWithDifferentUnits, unitId);
    CompareConditionId(QuestType::UnitAwardedMVP, unitId);
}

void QuestsProgressListener::UnitDefeated() { Add(DefeatUnit); }
void QuestsProgressListener::UnitDirectHit() { Add(MakeDirectHit); }

void QuestsProgressListener::DefeatedAllUnits() {
    Add(DefeatAllUnits);
    CountWinningBlow();
}

void QuestsProgressListener::CastleDestroyed() {
    Add(DestroyCastle);
    CountWinningBlow();
}

void QuestsProgressListener::ProjectileDuplicated() { Add(DuplicateProjectile); }
void QuestsProgressListener::PowerupPickup() { Add(PickUpPowerup); }
void QuestsProgressListener::RVWatch() { AddAndSave(WatchRewardedVideo); }
void QuestsProgressListener::ChestOpened() { AddAndSave(OpenChest); }
void QuestsProgressListener::UnitLevelUp() { AddAndSave(LevelUpUnit); }
void QuestsProgressListener::CastlePartLevelUp() { AddAndSave(UpgradeCastlePart); }
void QuestsProgressListener::ForgeLevelUp() { AddAndSave(LevelUpForge); }
void QuestsProgressListener::GemsSpent(int amount) { AddAndSave(SpendGems, amount); }
void QuestsProgressListener::PurchaseInStore() { AddAndSave(StorePurchase); }
