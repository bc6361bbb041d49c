#pragma once
#include <memory>
#include <optional>

#include "core/global_events.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "engine/physics/layers.h"

class CastleManager;
struct ProjectileData;

// A cluster of ice that lies over a castle until it is set off. Then its tiles burst one after the other, the one that
// was touched first.
class HexaArray : public Component {
public:
    // Set in the template.
    Ref<SceneObject> hexPrefab;
    int hexRadius = 5;  // of the grid, in tiles
    float hexSize = 1;  // from the middle of a tile to its corners
    enum class Orientation { FlatTop = 0, PointyTop = 1 };
    Orientation orientation = Orientation::FlatTop;
    bool clipToWorldCircle = false;  // to a round cluster
    float worldRadius = 5;
    bool clearChildrenBeforeSpawn = true;  // or lay the new tiles over the old ones
    LayerMask playerCastleMask = 0, enemyCastleMask = 0;
    std::shared_ptr<ProjectileData> projectileData;  // of each burst

    PlayingSide playingSide = PlayingSide::None;  // who has laid it
    Ref<SceneObject> projectile;                  // the shot that laid it never sets it off
    int spawnTurnCounter = -1;
    int level = 0;
    LayerMask castleMask = 0;

    // Lays it over the castle that the side attacks, around a hole as wide as the shot's own.
    void Spawn(PlayingSide playingSide, Ref<SceneObject> projectile, float minDistance, int level);
    // Sets it off, from where the shot is or from another place.
    void Explode(Ref<SceneObject> projectileTriggered, bool isHelperProjectile,
                 float explosionRadiusIncreasePerLevelForHelper, std::optional<Vec2> triggerPosOverride = {});

    // Tiles stand on two slanted axes.
    static int HexDistanceFromOrigin(int q, int r);
    Vec2 AxialToLocal(int q, int r) const;
    void ClearChildren();

    void OnEnabled() override;

private:
    struct Trigger {
        Vec2 from;
        bool isHelper = false;
        float radiusPerLevel = 0;
    };

    bool HasRoomFor(int q, int r, float minDistance, const Ref<CastleManager>& castle) const;
    bool MaySetOff(const Ref<SceneObject>& shot) const;
    Routine Burst();
    void BurstTile(Vec2 at, float damage, float radius);
    void SetOffNeighbours(Vec2 at, float distance);

    bool _explodeStarted = false;
    Trigger trigger;
};
