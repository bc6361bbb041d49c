#pragma once
#include "engine/destructible/pixel_rect.h"
#include "engine/object/component.h"

// A piece of the tower in the middle. What a shot cuts off falls, unless it still reaches the ground.
class TowerDestructable : public Component {
public:
    int GetPixelsCount() const;

    void OnWoken() override;
    void OnStarted() override;

private:
    Routine DecideNextFrame();
    void Decide(PixelRect = {});
    bool Stands() const;
    void Fall();

    static inline int fullPixelCount = 0;
    bool isFalling = false, isWhole = true;
};
