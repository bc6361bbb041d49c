#include "field/battle/battle_ending.h"

#include "core/sound_players/sound_controller.h"
#include "engine/draw/camera.h"
#include "engine/math/random.h"
#include "engine/motion/transform_tweens.h"
#include "engine/ui/label.h"
#include "field/battle/battle_controller.h"
#include "field/battle/feats.h"
#include "field/battle/hud/main_ingame_panel.h"
#include "field/battle/hud/rounds_over_panel.h"
#include "field/battle/hud/world_space_ui.h"
#include "field/battle/items/portal_spawnable.h"
#include "field/battle/items/shield_spawnable.h"
#include "field/battle/roster/mvp_tracker.h"
#include "field/battle/roster/units_controller.h"
#include "field/battlefield/camera_controller.h"
#include "field/battlefield/particles_controller.h"
#include "field/battlefield/projectiles_particles_controller.h"
#include "field/castle/castle_manager.h"
#include "field/castle/damage/castle_health_controller.h"
#include "field/castle/damage/combine_child_sprite_renderers.h"
#include "field/castle/drive/castle_move_controls.h"
#include "field/combat/power_ups/power_up_controller.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "field/combat/units/agent.h"
#include "field/combat/units/unit_animation_manager.h"
#include "player/cards/card_controller.h"
#include "player/catalogue/units_holder.h"
#include "player/reports/analytics_controller.h"
#include "ui/panel_controller.h"
#include "ui/vibrations_controller.h"

namespace {

constexpr PlayingSide SideOf(bool isPlayer) { return isPlayer ? PlayingSide::Player : PlayingSide::Enemy; }

void ClosePanel() {
    if (auto panels = PanelController::Instance())
        if (auto panel = panels->GetPanel<MainIngamePanel>()) panel->Close(0.2f, true);
}

void Play(SoundType sound, bool randomPitch = false) { SoundController::Play(sound, {.randomPitch = randomPitch}); }

bool IsAnyCastleDestroyed() {
    auto health = CastleHealthController::Instance();
    return health->playerCastleDestroyed || health->enemyCastleDestroyed;
}

Ref<CastleManager> Castle(PlayingSide side) { return BattleController::Instance()->castles[size_t(side)]; }

const std::vector<Ref<Agent>>& Roster(PlayingSide side) { return UnitsController::Instance()->UnitsOf(side); }

template <class Kind>
void FoldUp() {
    for (const auto& thing : SceneObject::FindAll<Kind>()) {
        Ref<SceneObject> object = thing->Object();
        Tweens::Scale(object, 0, 0.3f).Eased(Ease::InBack).OnComplete([object] { Destroy(object); });
    }
}

}  // namespace

// Nobody plays on. A battle ends once: whatever else could end it comes too late.
bool BattleEnding::BeginEnding(bool win) {
    auto battle = BattleController::Instance();
    if (std::exchange(battle->endedMatch, true)) return false;
    if (auto powerUps = PowerUpsController::instance)
        for (int side : {0, 1}) powerUps->RemoveGroundPowerUp(side);
    // They would stand behind the result.
    FoldUp<ShieldSpawnable>();
    FoldUp<PortalSpawnable>();
    FoldUp<PowerUpController>();
    if (auto markers = WorldSpaceUI::Instance()) markers->TriggerHolderCanvasGroup(false);
    battle->TriggerTimer(false);
    CastleMoveControls::Instance()->TriggerCanMove(false);
    BattleController::onDecided(win);
    return true;
}

void BattleEnding::TellFeats() {
    if (IsAnyCastleDestroyed()) Feats::onCastleDestroyed();
    if (!IsAnyCastleDestroyed() || !Roster(PlayingSide::Enemy).empty()) Feats::onAllUnitsDefeated();
}

Routine BattleEnding::ShowEndingReason(bool win, bool unitsDestroyed) {
    if (win && !BattleController::Instance()->endedMatch) {
        SetCurrentMVP();  // before the victory is reported
        TellFeats();
    }
    if (!BeginEnding(win)) co_return;
    PlayingSide loser = SideOf(!win);
    Castle(loser)->Start(Castle(loser)->ExplodeTombstones());
    if (unitsDestroyed) co_await Seconds(2);
    if (IsAnyCastleDestroyed() && !Roster(loser).empty()) co_await BlowUnitsAway(loser);
    ShowEndingInfo(win, unitsDestroyed);
    co_await StartCelebration(win);
    if (endingInfoScreen) endingInfoScreen->SetActive(true);
    co_await Seconds(2);
    if (endingInfoScreen) endingInfoScreen->SetActive(false);
    co_await Conclude(win);
}

Routine BattleEnding::BlowUnitsAway(PlayingSide loser) {
    auto castle = Castle(loser);
    if (auto base = castle->GetInChildren<CombineChildSpriteRenderers>()) {
        auto places = base->explosionPositions;
        for (const auto& place : places) {
            if (place)
                ProjectilesParticlesController::Instance()->PlayParticle(
                    ProjectileParticleEnums::medimumExplosionOrange, place->transform.Position());
            co_await NextFrame();
        }
    }
    Play(SoundType::DestroySpell, true);
    VibrationsController::VibrateMedium();
    auto units = Roster(loser);
    for (const auto& unit : units)
        if (unit) unit->ShootAway(castle->Place().Position().XY());
    co_await Seconds(2);
}

void BattleEnding::ShowEndingInfo(bool win, bool unitsDestroyed) {
    bool isCastleDown = IsAnyCastleDestroyed();
    auto shown = !isCastleDown    ? soldiersKilledInfo
                 : unitsDestroyed ? unitsAndCastleDestroyedInfo
                                  : castleDestroyedInfo;
    for (const auto& info : {castleDestroyedInfo, soldiersKilledInfo, unitsAndCastleDestroyedInfo})
        if (info) info->SetActive(info == shown);
    // It says whose castle or soldiers: the player's words come first.
    for (int side = 0; shown && side < shown->ChildCount(); ++side)
        shown->Child(side)->SetActive(side == int(SideOf(!win)));
}

Routine BattleEnding::ShowRoundsEnding() {
    auto health = CastleHealthController::Instance();
    const bool win = health->playerHealthFactor >= health->enemyHealthFactor;
    if (!BeginEnding(win)) co_return;
    co_await Seconds(1);
    if (roundOverScreen) {
        roundOverScreen->SetActive(true);
        roundOverScreen->Get<RoundsOverPanel>()->StartShowingHealth();
    }
    co_await Seconds(4.15f);
    if (roundOverScreen) roundOverScreen->SetActive(false);
    co_await StartCelebration(win);
    co_await Conclude(win);
}

// All has been shown but the best soldier of a victory.
Routine BattleEnding::Conclude(bool win) {
    ClosePanel();
    isOver = true;
    BattleController::onEnded(win);
    if (win) co_await ShowMVPZoom();
}

Routine BattleEnding::StartCelebration(bool win) {
    PlayingSide winner = SideOf(win);
    CameraController::Instance()->CastlePosition(Castle(winner), 0.25f, 3);
    co_await Seconds(0.3f);
    if (win) Play(SoundType::CrowdCheer);
    Play(SoundType::Fireworks);
    BattleController::Instance()->FadeWalls(winner, true, 0.5f);
    co_await Seconds(0.2f);
    auto units = Roster(winner);
    for (const auto& unit : units) {
        if (!unit) continue;
        co_await Seconds(Random::ForTheEye().Range(0.1f, 0.4f));
        if (unit && unit->unitAnimationManager) unit->unitAnimationManager->StartCheer();
    }
    Start(Fireworks(win));
    co_await Seconds(2);
}

Routine BattleEnding::Fireworks(bool win) {
    for (;;) {
        if (auto camera = Camera::Main()) {
            float height = 2 * camera->size, width = height * camera->Aspect() * 0.2f;
            Vec2 castle = Castle(SideOf(win))->Place().Position().XY();
            // A close view leaves no room beside the castle: then they burst above it.
            float aside = std::max(width - 3, 0.f);
            Vec2 at(castle.x + Random::ForTheEye().Range(-aside, aside),
                    castle.y + Random::ForTheEye().Range(3 - 0.25f * height,
                                                         std::max(0.75f * height - 3, 3 - 0.25f * height)));
            auto kind = ParticleEnums(int(ParticleEnums::fireworks1) + Random::ForTheEye().Range(0, 10));
            if (auto particles = ParticlesController::Instance()) particles->PlayParticle(kind, at);
        }
        co_await Seconds(Random::ForTheEye().Range(1.f, 1.4f));
    }
}

void BattleEnding::SetCurrentMVP() {
    auto tracker = MVPTracker::Instance();
    auto mvp = tracker ? tracker->GetMVP(PlayingSide::Player) : std::nullopt;
    if (!mvp) return;
    auto unit = UnitsHolder::Instance()->GetUnitDataById(mvp->unitId);
    auto card = CardController::Instance()->GetUnitCardData(mvp->unitId);
    if (unit && card) AnalyticsController::Instance()->SetCurrentMVP(unit->unitName, card->numTimesMVP);
}

Routine BattleEnding::ShowMVPZoom() {
    auto tracker = MVPTracker::Instance();
    auto mvp = tracker ? tracker->GetMVP(PlayingSide::Player) : std::nullopt;
    if (!mvp) co_return;
    if (auto card = CardController::Instance()->GetUnitCardData(mvp->unitId)) {
        ++card->numTimesMVP;
        card->mvpPoints += mvp->totalPoints;
        CardController::Instance()->Save();
    }
    auto unit = UnitsHolder::Instance()->GetUnitDataById(mvp->unitId);
    auto camera = CameraController::Instance();
    if (mvp->position != Vec3::Zero()) {
        co_await Seconds(2);
        float aspect = Camera::Main() ? Camera::Main()->Aspect() : 2;
        camera->SetCustomCameraData(mvp->position + Vec3(aspect, 0), 2, 0.1f, false);
        if (unit) BattleController::onMVPShown(*unit, mvp->castleDamagePercent, mvp->unitKills);
    }
    co_await Seconds(4.5f);
    camera->CastleUnitsPositionScreenX(Castle(PlayingSide::Player), 0.35f, 0.25f, 5, 0, false);
}
