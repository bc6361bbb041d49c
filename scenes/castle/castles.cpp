/*
 * Builds both castles and the tower, and gives every controller that works with them its
 * references. Art goes into the two block controllers first, then the rigs are made, then their
 * parts are handed to the editor, the health controller and, where present, the battle. The
 * engineers come last; their data is what the castle screen later makes its rows from.
 */
#include "scenes/castle/castles.h"

#include "field/battle/battle_controller.h"
#include "field/battlefield/map_controller.h"
#include "field/battlefield/tobrin_procedural_terrain.h"
#include "field/castle/castle_build_elements.h"
#include "field/castle/castle_building_blocks.h"
#include "field/castle/castle_maker.h"
#include "field/castle/castle_manager.h"
#include "field/castle/damage/castle_damage_tracker.h"
#include "field/castle/damage/castle_destruction_crumble_decider.h"
#include "field/castle/damage/castle_health_controller.h"
#include "field/castle/damage/combine_child_sprite_renderers.h"
#include "field/castle/damage/tower_generator.h"
#include "field/castle/drive/castle_movement.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "home/workshop/works/engineers_controller.h"
#include "scenes/castle/castle_art.h"
#include "scenes/castle/castle_rig.h"
#include "scenes/castle/engineer_figures.h"
#include "scenes/castle/tower.h"
#include "scenes/kit/find.h"

namespace {

constexpr Vec2 placeInMenu{0, -1.8f};
constexpr Vec2 placeOfEnemy{200, -1.8f};  // out of sight until a match begins
constexpr float towerDepth = -1.95f;      // from the mark above the plateau to the lowest floor

// Where the hills keep a plateau free for it. Without hills it stands alone.
Ref<SceneObject> AddTowerToHills() {
    const auto tower = AddTower()->Object();
    // Inactive hills are searched too, since a map may be switched off at this point. Hills
    // without a mark are passed over; if several have one, the tower ends up at the last.
    for (const auto& hills : SceneObject::FindAll<TobrinProceduralTerrain>(SceneObject::Inactive::Included)) {
        if (!hills->towerObj) continue;
        tower->SetParent(hills->towerObj, SceneObject::Keep::LocalPlace);
        // Set after the change of parent, because the offset is measured from the mark.
        tower->transform.SetLocalPosition({0, towerDepth, 0});
    }
    return tower;
}

}  // namespace

void AddCastles(Ref<SceneObject> controllers) {
    AddCastleArt(*Find<CastleBuildElements>(controllers));
    AddCastleArt(*Find<CastleBuildingBlocks>(controllers));
    const auto player = AddCastleRig(PlayingSide::Player, placeInMenu);
    const auto enemy = AddCastleRig(PlayingSide::Enemy, placeOfEnemy);

    auto menu = Find<CastleBuildingController>(controllers);
    menu->castleMaker = player->castleMaker;
    player->castleMaker->unitsInCastle = {{0, {10, 0}}, {1, {11, 1}}};  // the two whom every player begins with
    menu->enemyCastleMaker = enemy->castleMaker;
    // CastleMovement sits on the rig, two levels above the castle, so it is looked for upwards.
    menu->enemyMovement = enemy->GetInParents<CastleMovement>();
    auto health = Find<CastleHealthController>(controllers);
    // The combiner was stored by AddBase while the rig was built.
    health->playerBottomPart = player->castleMaker->bottomPartCombiner;
    health->enemyBottomPart = enemy->castleMaker->bottomPartCombiner;
    health->Object()->Add<CastleDamageTracker>();
    health->Object()->Add<CastleDestructionCrumbleDecider>();
    const auto tower = AddTowerToHills();
    // A scene without a battle skips this part. With one, a MapController must be there as well.
    // Both arrays hold the player at 0 and the enemy at 1, and the map follows entry 0.
    if (auto battle = Find<BattleController>(controllers)) {
        battle->towerPosition = tower;
        battle->castles = {player, enemy};
        battle->castleMovers = {player->GetInParents<CastleMovement>(), menu->enemyMovement};
        Find<MapController>(controllers)->castleMovement = battle->castleMovers[0];
    }
    if (auto engineers = Find<EngineersController>(controllers)) AddEngineers(*engineers);
}
