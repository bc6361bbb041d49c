#include "devtools/developer_keys.h"

#include "devtools/debug_controller.h"
#include "devtools/debugging_ui.h"
#include "devtools/heal_castle_controller.h"
#include "devtools/localization_debugger.h"
#include "devtools/opponents_mind.h"
#include "devtools/position_change_detector.h"
#include "devtools/recording_object_disabler.h"
#include "devtools/scripts/font_metrics_visualizer.h"
#include "devtools/terrain_deformer.h"
#include "devtools/testing_grounds/testing_grounds_panel.h"
#include "engine/draw/camera.h"
#include "engine/input/input.h"
#include "engine/math/random.h"
#include "engine/physics/physics.h"
#include "engine/ui/canvas.h"
#include "engine/ui/input_field.h"
#include "field/battle/battle_controller.h"
#include "field/battlefield/cratered_ground.h"
#include "field/battlefield/map_controller.h"
#include "field/battlefield/procedural_terrain_generation.h"
#include "field/castle/castle_manager.h"
#include "field/castle/damage/castle_destruction_audio_hooks.h"
#include "field/castle/damage/castle_destruction_crumble_decider.h"
#include "field/castle/drive/castle_sway.h"
#include "field/castle/drive/movement_handler.h"
#include "field/combat/blasts.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "home/shell/currency_particle_panel.h"
#include "player/career/game_controller.h"
#include "player/catalogue/projectile_data.h"
#include "player/catalogue/units_holder.h"
#include "player/purse/currency_controller.h"
#include "sdk/mv.h"
#include "ui/kit/background_debug.h"
#include "ui/panel_controller.h"

using Mistvale::MV;

const std::vector<DeveloperKeys::Shortcut> DeveloperKeys::all{
    {'C', "cheats, in the menu: gifts, all units, any arena, booked battles", &DeveloperKeys::OpenCheats},
    {'K', "ends the lessons of a new player", &DeveloperKeys::EndLessons},
    {'T', "testing grounds, in the menu: what each unit does to a castle, also with other numbers",
     &DeveloperKeys::OpenTestingGrounds},
    {'P', "the SDK's panel: placeholders instead of videos, and wishes for the next start",
     &DeveloperKeys::ToggleSdkPanel},
    {'R', "grants a reward", &DeveloperKeys::GrantReward},
    {'S', "lets time run seven times as fast, or as usual", &DeveloperKeys::SpeedUp},
    {'V', "takes every video for watched, or not", &DeveloperKeys::FakeVideos},
    {'B', "sets off a blast under the pointer; from then on the log tells how castles are heard breaking",
     &DeveloperKeys::Blast},
    {'E', "carves a valley there", &DeveloperKeys::CarveValley},
    {'H', "repairs a castle there", &DeveloperKeys::RepairCastle},
    {'A', "calls an air strike there, in a battle", &DeveloperKeys::CallAirStrike},
    {'U', "lets something to win fly in, in a battle", &DeveloperKeys::BringPowerUp},
    {'Y', "shakes both castles, in a battle", &DeveloperKeys::ShakeCastle},
    {'X', "shakes them as hard as anything can", &DeveloperKeys::ShakeCastleHard},
    {'G', "sets the player's castle on the ground anew", &DeveloperKeys::GroundCastle},
    {'J', "wins the battle at once, and leads back to the menu", &DeveloperKeys::WinBattle},
    {'M', "explains how a battle is won, in a battle", &DeveloperKeys::ExplainBattle},
    {'I', "shows where the opponent has aimed, and what it has felt for, or hides it again",
     &DeveloperKeys::ShowOpponentsMind},
    {'D', "forgets the seed of the ground: the next one is another", &DeveloperKeys::DropSeed},
    {'W', "takes the plate under the pointer: F12 then shows its parts, and the log how it moves",
     &DeveloperKeys::InspectPlate},
    {'L', "shows the game in its next language", &DeveloperKeys::NextLanguage},
    {'O', "shows the longest translation of every text: has each one room?", &DeveloperKeys::ShowLongestTexts},
    {'N', "shows all texts in their next wording: each folder in content/text is one", &DeveloperKeys::NextVersion},
    {'F', "draws the lines on which all texts stand, or takes them away", &DeveloperKeys::DrawTextLines},
    {'8', "clears the screen for a film, until the next scene", &DeveloperKeys::ClearScreen},
};

namespace {

bool IsInMenu() { return GameController::Instance()->gameSection == GameSection::mainMenu; }
bool IsInBattle() { return GameController::Instance()->gameSection == GameSection::inGame; }
Vec2 PointedAt() { return Camera::Main()->ScreenToWorld(Input::Pointer()); }

}  // namespace

void DeveloperKeys::OnFrame() {
    if (InputField::Focused()) return;
    for (const Shortcut& shortcut : all)
        if (Input::IsPressed(Key(shortcut.key))) (this->*shortcut.action)();
}

void DeveloperKeys::OpenCheats() { cheats->OpenCheatsPanel(); }
void DeveloperKeys::EndLessons() { cheats->EndLessons(); }

void DeveloperKeys::OpenTestingGrounds() {
    if (IsInMenu()) testingGrounds->Open();
}

void DeveloperKeys::ToggleSdkPanel() {
    if (sdk) sdk->ToggleShowHide();
}

void DeveloperKeys::SpeedUp() { cheats->ToggleSpeedUp(); }
void DeveloperKeys::FakeVideos() { *MV::ShouldRemoveAds = !*MV::ShouldRemoveAds; }
void DeveloperKeys::RepairCastle() { healer->Heal(PointedAt()); }
void DeveloperKeys::ClearScreen() { film->ClearScreen(); }
void DeveloperKeys::DrawTextLines() { FontMetricsVisualizer::ToggleAll(); }
void DeveloperKeys::NextLanguage() { LocalizationDebugger::ShowNextLanguage(); }
void DeveloperKeys::ShowLongestTexts() { LocalizationDebugger::ShowLongestTexts(); }
void DeveloperKeys::NextVersion() { LocalizationDebugger::ShowNextVersion(); }

void DeveloperKeys::InspectPlate() {
    using Tessaro::BackgroundDebug;
    for (const auto& last : SceneObject::FindAll<BackgroundDebug>()) Destroy(Ref<Component>(last));
    for (const auto& last : SceneObject::FindAll<PositionChangeDetector>()) Destroy(Ref<Component>(last));
    Ref<Tessaro::Background> plate;
    for (const auto& shown : Canvas::ShownGraphics())
        if (auto found = shown.graphic->Get<Tessaro::Background>())
            // One that has shrunk to nothing contains any point.
            if (found->Place().Scale().x != 0 && found->Get<UiRect>()->ContainsWorldPoint(Input::Pointer()))
                plate = found;
    if (!plate) return;
    plate->Object()->Add<BackgroundDebug>();
    plate->Object()->Add<PositionChangeDetector>();
}

void DeveloperKeys::DropSeed() {
    if (auto seeds = SceneObject::Find<ProceduralTerrainGeneration>()) seeds->DropCurrentSeed();
}

void DeveloperKeys::BringPowerUp() {
    if (IsInBattle()) PowerUpsController::instance->SpawnPowerUpWithMovementType(PowerUpMovementType::Linear);
}

void DeveloperKeys::CallAirStrike() {
    if (IsInBattle()) PowerUpsController::instance->TriggerAirStrike(0, PointedAt(), PlayingSide::Player);
}

void DeveloperKeys::ShakeCastle() {
    if (!IsInBattle()) return;
    for (const auto& sway : SceneObject::FindAll<CastleSway>()) sway->TestSway();
}

void DeveloperKeys::ShakeCastleHard() {
    if (!IsInBattle()) return;
    for (const auto& sway : SceneObject::FindAll<CastleSway>()) sway->TestSwayMaxStrength();
}

void DeveloperKeys::GroundCastle() {
    BattleController::Instance()->castles[0]->GetInParents<MovementHandler>()->Init();
}

// Once, and not before the first turn: until then the screen may still be on its way there.
void DeveloperKeys::WinBattle() {
    const auto battle = BattleController::Instance();
    if (!battle->matchStarted || std::exchange(battle->endedMatch, true)) return;
    GameController::Instance()->SkipGame();
}

void DeveloperKeys::ExplainBattle() {
    const auto battle = BattleController::Instance();
    if (battle->matchStarted && !battle->endedMatch && !battle->IsCovered()) battle->TriggerExplanationTutorial(0);
}

void DeveloperKeys::ShowOpponentsMind() {
    auto mind = Get<OpponentsMind>();
    if (mind)
        mind->SetEnabled(!mind->IsEnabled());
    else
        Object()->Add<OpponentsMind>();
}

void DeveloperKeys::GrantReward() {
    constexpr const char* id = "developer";
    CurrencyController::Instance()->ChangeAmount(CurrencyType::Coin, 100, PlacementType::None, true, id);
    auto flights = PanelController::Find<CurrencyParticlePanel>();
    flights->PlayParticle(CurrencyType::Coin, flights->Place().Position(), id);
}

void DeveloperKeys::Blast() {
    const Vec2 at = PointedAt();
    constexpr float radius = 1.2f;
    *CastleDestructionAudioHooks::enableDebugLogs = *CastleDestructionCrumbleDecider::enablePrints = true;
    const ProjectileData& shot = *UnitsHolder::Instance()->units.front()->projectileData;
    Blasts::ShowExplosion(shot, at);
    for (const auto& hit :
         Physics::AllInCircle(at, radius, Layers::Mask({Layers::PlayerCastle, Layers::EnemyCastle, Layers::Ground}))) {
        Blasts::Cut(*hit, shot.desShape, at, 2 * radius, Random::Range(0.f, 360.f));
        if (auto ground = hit->GetInParents<CrateredGround>()) ground->ProjectileTerrainHit(at, radius);
    }
}

void DeveloperKeys::CarveValley() {
    Ref<SceneObject> map = MapController::Instance()->ActiveMap();
    if (!map) return;
    Ref<SceneObject> line = map->Child(0);
    auto deformer = line->Get<TerrainDeformer>();
    if (!deformer) {
        deformer = line->Add<TerrainDeformer>();
        deformer->curveTweaker = line->Get<CurveTweaker>();
        if (auto ground = map->Get<CrateredGround>(); ground && !ground->explosionDecals.empty())
            deformer->decalPrefab = ground->explosionDecals.front();
    }
    deformer->Blast(PointedAt());
}
