#pragma once
#include <vector>

#include "engine/draw/renderers.h"

// Draws into a battle what the opponent had in mind: the way of its last shot as dots, the one nearest to its target in
// red; and for a moment each place of the player's castle that it has felt for, green where it met a wall.
class OpponentsMind : public Component {
public:
    void OnFrame() override;
    void OnDisabled() override;

private:
    void DrawShot();
    void DrawTouches();
    void Dot(Vec2 place, float size, Color color);

    std::vector<Ref<SpriteRenderer>> dots;
    size_t used = 0;
};
