#pragma once
#include <memory>
#include <vector>

#include "core/global_events.h"
#include "engine/math/color.h"
#include "engine/object/scene_object.h"

class CastleDesctructable;
class CastleMaker;
class General_CastleHelperItem;
class HelperSlotUI;
class Material;
class MetaballSDFRenderer;
class ParticleSystem;

// One castle in a battle, and the way in which everybody reaches it: whose it is, how far it extends, what stands on
// it, and how it ends.
class CastleManager : public Component {
public:
    using Objects = std::vector<Ref<SceneObject>>;

    PlayingSide playingSide = PlayingSide::Player;
    Objects tombstones;  // of the units that died in it; units add theirs
    std::vector<Ref<General_CastleHelperItem>> general_helperItems;
    Objects itemSlots;
    // At the castle's foot. Its up and right are those of the castle; what reaches below it stands.
    Ref<SceneObject> bottomPoint;
    Objects chunkTransforms, bottomChunkTransforms;  // the cells of the last build, and those of its ground row
    Vec2 tempMinMaxX;
    Ref<SceneObject> holder;                    // of the blocks, while they are not baked
    Ref<SceneObject> destructibleSpriteHolder;  // the baked castle
    Ref<SceneObject> damageIndicator;
    Ref<SceneObject> movePoint;  // at its front
    Ref<CastleMaker> castleMaker;
    Ref<SceneObject> gooPointsHolder;
    Ref<MetaballSDFRenderer> metaBallRenderer;
    Ref<ParticleSystem> nukeExplosionParticle;
    std::shared_ptr<Material> d2dNoMask;  // of falling pieces; none: as they are
    float refWidth = 3;
    Ref<SceneObject> firePrefab;
    bool spawnedFire = false;

    // (smallest, largest) in the world, over the bound markers. Without any: (+infinity, -infinity).
    Vec2 GetMinMaxX();
    Vec2 GetMinMaxY();
    // Of the castle's foot alone, half a unit wider on each side.
    Vec2 GetMinMaxXBottom();
    Vec2 GetClosestLowestPosition(float desiredX, float xMargin);

    void SpawnEmptyPlaceHolder(int slotInd, Ref<SceneObject> placeHolder);
    Ref<SceneObject> SpawnCastleItem(int slotInd, Ref<SceneObject> item, Ref<HelperSlotUI> helperSlotUI, int lvl);
    void DestroyAllHelperItemPrefabs();

    void SetGooTransparency(bool enable);
    void SetFreezeTransparency(bool enable);

    // The pieces that still stand. They are what hides the units inside: a battle fades them on the player's turn.
    std::vector<Ref<CastleDesctructable>> StandingPieces() const;
    void FadeWalls(Color color, float seconds);

    // Fires everywhere, and one big blast a moment later. Happens once.
    void SpawnFire();
    Routine ExplodeTombstones();

    void OnStarted() override;

private:
    Routine Burn();
    Routine PlaceExplosion();
    void MoveExplosion();
    Ref<CastleMaker> Maker();
};
