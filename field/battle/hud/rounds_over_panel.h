#pragma once
#include <array>

#include "engine/object/component.h"

class ImageView;
class Label;

// Shows, when the rounds are over, how much of each castle still stands: two bars that drain from full.
class RoundsOverPanel : public Component {
public:
    // Set by the scene.
    Ref<SceneObject> playerHealthPoint, enemyHealthPoint;
    Ref<Label> playerHealthPercentage, enemyHealthPercentage;
    Ref<ImageView> playerIconFill, enemyIconFill;
    std::array<Ref<SceneObject>, 2> playerTopBottomPoints, enemyTopBottomPoints;  // empty, and full
    float healthShowSpeed = 2;

    void StartShowingHealth();
    void OnStarted() override { StartShowingHealth(); }

private:
    struct Side {
        Ref<SceneObject> marker;
        Ref<Label> percentage;
        Ref<ImageView> fill;
        std::array<Ref<SceneObject>, 2> ends;
        void Show(float health) const;
    };
    Routine ShowHealth(Side side, float health);

    RoutineHandle player, enemy;
};
