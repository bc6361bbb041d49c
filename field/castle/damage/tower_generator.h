#pragma once
#include <memory>
#include <vector>

#include "engine/object/scene_object.h"

struct Sprite;

// Raises the tall tower that stands between the castles on some maps, with something to win on every floor.
class TowerGenerator : public Component {
public:
    // None when the scene has no tower.
    static Ref<TowerGenerator> Instance() { return instance; }

    // Set by the scene.
    Ref<SceneObject> bottomPoint;  // what reaches below it stands
    Ref<SceneObject> holder;       // of the blocks, with the baker
    std::vector<Ref<SceneObject>> powerUps;
    std::shared_ptr<const Sprite> roofSprite;

    // In the world. Without side towers, minX lies above maxX.
    float minX = 0, maxX = 0, minY = 0, maxY = 0;

    void GenerateTower();

    void OnWoken() override { instance = this; }
    void OnStarted() override;

private:
    void AddFloor(int floor, int top);
    void AddPowerUp(Vec3 place);
    void AddSideTower(int floor, bool isRight);
    void AddRoof(const Ref<SceneObject>& parent, float height);
    Ref<SceneObject> Add(const Ref<SceneObject>& parent, const std::string& name, Vec2 position, float scale,
                         std::shared_ptr<const Sprite> sprite, int order);
    void AddSilhouette();
    void BuildTheRest();

    static inline Ref<TowerGenerator> instance;
    int previousPowerUp = -1;
};
