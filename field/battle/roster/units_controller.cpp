#include "field/battle/roster/units_controller.h"

#include <algorithm>

#include "core/game_settings.h"
#include "core/sound_players/sound_controller.h"
#include "core/sound_players/sound_controller_units.h"
#include "core/tes_log.h"
#include "engine/math/random.h"
#include "engine/ui/canvas.h"
#include "engine/ui/layout.h"
#include "field/battle/battle_controller.h"
#include "field/battle/feats.h"
#include "field/battle/hud/main_ingame_panel.h"
#include "field/battle/roster/mvp_tracker.h"
#include "field/battle/roster/selected_handler.h"
#include "field/battle/roster/unit_selector.h"
#include "field/battle/roster/vampire_unit.h"
#include "field/battle/rounds_and_shots_limit.h"
#include "field/battlefield/particles_controller.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/units/agent.h"
#include "field/combat/units/agent_health.h"
#include "player/cards/card_controller.h"
#include "player/catalogue/units_holder.h"
#include "player/lessons/tutorial_controller.h"
#include "ui/button.h"
#include "ui/math_utility.h"
#include "ui/panel_controller.h"

namespace {

bool AreShotsCounted() {
    auto limit = RoundsAndShotsLimit::Instance();
    return limit && limit->abActive;
}

// Shots go round, one to each, beginning with anybody.
template <class Tell>
void HandOut(int amount, std::vector<Ref<Agent>> units, Tell tell) {
    MathUtility::Shuffle(units);
    for (int i = 0; i < amount; ++i) {
        auto& unit = units[size_t(i) % units.size()];
        unit->UpdateShotsLeft(1);
        tell(unit);
    }
}

}  // namespace

void UnitsController::OnInitialized() {
    ShowSelectedUnitPointer(false);
    ShowUnitsSelection(false);
}

const std::vector<Ref<Agent>>& UnitsController::UnitsOf(PlayingSide side) const {
    return side == PlayingSide::Player ? playerUnits : enemyUnits;
}

Ref<UnitData> UnitsController::NextEnemyUnit() {
    auto tutorial = TutorialController::Instance();
    bool isDeckMeant = Ravelok::BotConfig::GetConfig()->humanLikeBots || !overrideEnemyBotUnitIds.empty();
    bool isBeginner = tutorial && tutorial->IsBeginner();
    if (isBeginner && !(isDeckMeant && !enemyUnitsToSpawn.empty()))
        return UnitsHolder::Instance()->GetUnitDataByIndex(tutorialEnemyIndex++);
    if (enemyIndex >= int(enemyUnitsToSpawn.size())) return nullptr;
    return enemyUnitsToSpawn[size_t(enemyIndex++)];
}

void UnitsController::SpawnUnit(Ref<SceneObject> spawnPoint, PlayingSide playingSide, int unitIndex,
                                Ref<SceneObject> parent) {
    auto data = unitIndex == -1 ? NextEnemyUnit() : UnitsHolder::Instance()->GetUnitDataByIndex(unitIndex);
    if (!data) return;
    if (!data->unitPrefab) return TesLog::LogError(data->cardID + " has no figure", *this);
    auto unit = Instantiate(data->unitPrefab, spawnPoint->transform.Position());
    if (parent) {
        unit->SetParent(spawnPoint->Child(0));
        unit->transform.SetLocalPosition({0, 0.0375f, 0});
        unit->transform.SetLocalRotation({});
    }
    if (playingSide == PlayingSide::Enemy)
        AddEnemyUnit(unit->Get<Agent>(), *data);
    else
        AddPlayerUnit(unit->Get<Agent>(), data);
}

void UnitsController::AddEnemyUnit(Ref<Agent> agent, const UnitData& data) {
    auto card = std::find_if(determinedOpponentUnits.begin(), determinedOpponentUnits.end(),
                             [&](const auto& known) { return known->cardID == data.cardID; });
    if (card != determinedOpponentUnits.end()) {
        agent->Init(PlayingSide::Enemy, **card);
    } else {
        auto tutorial = TutorialController::Instance();
        bool isFirstFight = tutorial && tutorial->IsStaged(StagedBattle::Aiming);
        agent->Init(PlayingSide::Enemy, CardData(data.cardID, isFirstFight ? 0 : DetermineOpponentUnitLevel()));
    }
    agent->Place().SetLocalScale(agent->Place().LocalScale() * Vec3{-1, 1, 1});
    enemyUnits.push_back(agent);
}

void UnitsController::AddPlayerUnit(Ref<Agent> agent, Ref<UnitData> data) {
    auto card = CardController::Instance()->GetUnitCardData(data);
    agent->Init(PlayingSide::Player, card ? *card : CardData(data->cardID, 0));
    playerUnits.push_back(agent);

    auto button = Instantiate(unitSelectorGO, unitSelectorParent);
    button->SetActive(true);
    Ref<SceneObject> unit = agent->Object();
    button->Get<Button>()->onClick.Add(button->Get<Button>(),
                                       std::function<void()>([this, unit] { SelectUnit(unit); }));
    button->Get<UnitSelector>()->Init(data);
    unitSelectors.push_back(button);
    UpdateUnitSelectorGridLayout();
    selectedPlayerUnit = int(playerUnits.size());
    RefreshAndShowShotsLeft();
}

void UnitsController::RemoveAllUnits() {
    for (auto* units : {&playerUnits, &enemyUnits}) {
        for (auto& unit : *units)
            if (unit) Destroy(Ref<SceneObject>(unit->Object()));
        units->clear();
    }
    for (auto& button : unitSelectors) Destroy(button);
    unitSelectors.clear();
    gainedShots.clear();
    UpdateUnitSelectorGridLayout();
}

void UnitsController::InitUnitsOnBeginMatch() {
    for (auto* units : {&playerUnits, &enemyUnits})
        for (auto& unit : *units) unit->InitUnitOnMatchBegin();
}

// Choosing.

void UnitsController::SelectUnit(Ref<SceneObject> unit) {
    auto battle = BattleController::Instance();
    if (ProjectileController::Instance()->isMovingTutorial || battle->endedMatch) return;
    auto found = std::find_if(playerUnits.begin(), playerUnits.end(),
                              [&](const auto& known) { return known && unit == known->Object(); });
    if (found == playerUnits.end() || (AreShotsCounted() && (*found)->shotsLeft < 1)) return;

    Ref<Agent> agent = *found;
    selectedPlayerUnit = int(found - playerUnits.begin());
    ShowUnitSelectorTriggered(selectedPlayerUnit);
    battle->TriggerSelectedPlayerUnit(selectedPlayerUnit);
    SoundController::Play(SoundType::Click);
    if (auto tutorial = TutorialController::Instance()) tutorial->StopExposingCustomObject();
    previousSelectedUnit = unit;
    OutlineChosenUnit();
    agent->JumpWithExcitement();
    SoundControllerUnits::Play(agent->unitData->selectSound);
}

int UnitsController::GetSelectedPlayerUnit() {
    int count = int(playerUnits.size());
    if (selectedPlayerUnit >= count) selectedPlayerUnit = count - 1;
    auto isSpent = [&] { return playerUnits[size_t(selectedPlayerUnit)]->shotsLeft < 1; };
    for (int picks = 0; selectedPlayerUnit >= 0 && AreShotsCounted() && isSpent(); ++picks) {
        if (picks == 21) {
            TesLog::LogWarning("fail safe", *this);
            break;
        }
        selectedPlayerUnit = Random::Range(0, count);
    }
    ShowUnitSelectorTriggered(selectedPlayerUnit);
    if (selectedPlayerUnit >= 0) previousSelectedUnit = playerUnits[size_t(selectedPlayerUnit)]->Object();
    return selectedPlayerUnit;
}

std::string UnitsController::GetSelectedPlayerUnitID() {
    if (playerUnits.empty() || selectedPlayerUnit == -1) return "NULL";
    selectedPlayerUnit = std::min(selectedPlayerUnit, int(playerUnits.size()) - 1);
    ShowUnitSelectorTriggered(selectedPlayerUnit);
    return playerUnits[size_t(selectedPlayerUnit)]->unitData->cardID;
}

void UnitsController::ShowUnitSelectorTriggered(int index) {
    for (int i = 0; i < int(unitSelectors.size()); ++i)
        unitSelectors[size_t(i)]->Get<UnitSelector>()->TriggeredSelect(i == index);
}

void UnitsController::SetSelectedUnitShowPosition(Vec2 unitPos) {
    if (selectedUnitPointer) selectedUnitPointer->transform.SetPosition(unitPos + selectedUnitShowOffset);
}

void UnitsController::ShowSelectedUnitPointer(bool show) {
    if (selectedUnitPointer) selectedUnitPointer->SetActive(show);
    OutlineChosenUnit();
}

// As long as the pointer is shown.
void UnitsController::OutlineChosenUnit() const {
    const bool isShown = selectedUnitPointer && selectedUnitPointer->IsActive();
    for (const auto& unit : playerUnits)
        if (auto outline = unit->Get<SelectedHandler>())
            outline->TriggerSelected(isShown && previousSelectedUnit == unit->Object());
}

void UnitsController::ShowUnitsSelection(bool show) {
    if (unitSelectorParent) unitSelectorParent->SetActive(show);
}

// The pointer hops with the unit.
void UnitsController::OnFrame() {
    auto agent = previousSelectedUnit ? previousSelectedUnit->Get<Agent>() : nullptr;
    if (!agent) return;
    float hop = agent->meshHolder->transform.LocalPosition().y - agent->meshStartPos.y;
    SetSelectedUnitShowPosition(agent->Place().Position().XY() + Vec2{0, 0.6f * hop});
}

void UnitsController::ShowSelectTutorial() {
    auto tutorial = TutorialController::Instance();
    if (!tutorial || !tutorial->IsStaged(StagedBattle::ChoosingUnits) || unitSelectors.empty()) return;
    tutorial->ExposeCustomObject(unitSelectors[0], TutorialController::PointerPosition::topLeft, 200, 0.2f, {}, true);
    tutorial->TriggerTutorialDebugStep(4);
}

void UnitsController::RefreshAndShowShotsLeft() {
    for (size_t i = 0; i < unitSelectors.size() && i < playerUnits.size(); ++i) {
        auto button = unitSelectors[i]->Get<UnitSelector>();
        auto& unit = playerUnits[i];
        button->SetShots(unit->shotsLeft);
        auto gained = gainedShots.find(unit);
        if (gained == gainedShots.end()) continue;
        button->ShowGainedShots(gained->second);
        unit->ShowGainShot(gained->second);
    }
    gainedShots.clear();
}

// A long row begins further to the left than a short one, away from the other controls.
void UnitsController::UpdateUnitSelectorGridLayout() {
    auto grid = unitSelectorParent ? unitSelectorParent->Get<GridLayout>() : nullptr;
    if (!grid) return;
    constexpr int buttonWidth = 144;
    auto panels = PanelController::Instance();
    auto canvas = panels && panels->canvas ? panels->canvas->Get<UiRect>() : nullptr;
    int room = canvas && canvas->Size().x > 1921 ? 7 : 6;
    int tooMany = std::clamp(int(unitSelectors.size()) - room, 0, Ravelok::DeckConfig::GetConfig()->deckSize);
    grid->margins = {.left = float(tooMany * buttonWidth)};
    grid->LayOutSoon();
}

// Deaths.

void UnitsController::UnitKilled(Ref<SceneObject> unit) {
    auto agent = unit->Get<Agent>();
    if (!agent) return;
    if (agent->playingSide == PlayingSide::Enemy)
        BookEnemyDeath(agent);
    else
        BookPlayerDeath(agent);
    if (auto panel = PanelController::Find<MainIngamePanel>())
        panel->OnUnitKOed(agent->playingSide, agent->unitData->cardID);
}

void UnitsController::BookEnemyDeath(Ref<Agent> agent) {
    std::erase(enemyUnits, agent);
    if (AreShotsCounted()) DistributeToEnemy(agent->shotsLeft);
    Feats::onUnitDefeated();
    auto tracker = MVPTracker::Instance();
    auto aim = ProjectileController::Instance();
    auto killer = aim ? aim->tempAgent : nullptr;
    if (tracker && killer && killer->playingSide == PlayingSide::Player && !killer->uniqueUnitId.empty())
        tracker->TrackUnitKill(killer->uniqueUnitId);
}

void UnitsController::BookPlayerDeath(Ref<Agent> agent) {
    if (auto battle = BattleController::Instance()) battle->shotsTaken -= 3;
    auto found = std::find(playerUnits.begin(), playerUnits.end(), agent);
    if (found != playerUnits.end()) {
        auto place = found - playerUnits.begin();
        if (place < std::ptrdiff_t(unitSelectors.size())) {
            Destroy(unitSelectors[size_t(place)]);
            unitSelectors.erase(unitSelectors.begin() + place);
        }
        playerUnits.erase(found);
        if (place < selectedPlayerUnit) --selectedPlayerUnit;  // the same soldier as before
    }
    UpdateUnitSelectorGridLayout();
    if (previousSelectedUnit == agent->Object()) previousSelectedUnit = nullptr;
    gainedShots.erase(agent);
    if (AreShotsCounted()) DistributeToPlayer(agent->shotsLeft);
}

void UnitsController::DistributeToPlayer(int amount) {
    if (amount <= 0 || playerUnits.empty()) return gainedShots.clear();
    HandOut(amount, playerUnits, [this](Ref<Agent> unit) { ++gainedShots[unit]; });
}

void UnitsController::DistributeToEnemy(int amount) {
    if (amount > 0 && !enemyUnits.empty()) HandOut(amount, enemyUnits, [](const Ref<Agent>&) {});
}

// Averages, for those who want to hurt or heal by a fair share.

float UnitsController::GetUnitEffectiveDamage(Ref<Agent> agent) const {
    if (!agent || !agent->unitData || !agent->unitData->projectileData) return 0;
    const ProjectileData& data = *agent->unitData->projectileData;
    float growth = 1 + UnitsHolder::Instance()->damageIncreasePerLevel * float(agent->level);
    return float(std::clamp(data.amount, 0, 3)) * data.damage * growth;
}

float UnitsController::ComputeAverageDamage(const std::vector<Ref<Agent>>& units) const {
    float sum = 0;
    for (auto& unit : units) sum += GetUnitEffectiveDamage(unit);
    return units.empty() ? 0 : sum / float(units.size());
}

float UnitsController::ComputeAverageHealth(const std::vector<Ref<Agent>>& units) {
    float sum = 0;
    for (auto& unit : units) sum += unit->agentHealth->maxHealth;
    return units.empty() ? 0 : sum / float(units.size());
}

float UnitsController::GetAverageHealthForSide(PlayingSide opposingSide) const {
    if (opposingSide == PlayingSide::None) return 0;
    return ComputeAverageHealth(OpponentsOf(opposingSide));
}

bool UnitsController::VampireHealUnits(PlayingSide playingSide) {
    const auto& units = UnitsOf(playingSide);
    auto vampire = std::find_if(units.begin(), units.end(), [](const auto& unit) {
        auto mark = unit->template Get<VampireUnit>();
        return mark && mark->triggeredShot && unit->unitData->cardID == "Vampire";
    });
    if (vampire == units.end()) return false;
    (*vampire)->Get<VampireUnit>()->triggeredShot = false;

    std::vector<Ref<AgentHealth>> wounded;
    for (auto& unit : units)
        if (!unit->agentHealth->dead && !unit->agentHealth->IsAtMaxHealth()) wounded.push_back(unit->agentHealth);
    if (wounded.empty()) return false;
    if (auto particles = ParticlesController::Instance())
        particles->PlayParticle(ParticleEnums::healEffect, (*vampire)->Place().Position());
    for (auto& health : wounded) health->TakeDamage(-health->GetVampireHealAmount(), false);
    return true;
}
