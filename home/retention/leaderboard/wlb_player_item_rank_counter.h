#pragma once
#include "engine/object/component.h"

class Label;

// Counts a row's rank from the old one to the new one while the row flies.
class WLBPlayerItemRankCounter : public Component {
public:
    Ref<Label> rankField;  // set by the scene
    int rankBefore = 0, rankAfter = 0;
    float duration = 1;

    void SetRankData(int before, int after) {
        rankBefore = before;
        rankAfter = after;
    }
    void SetDurationData(float seconds) { duration = seconds; }
    void PlayAnimation() { Start(AnimateRank()); }
    Routine AnimateRank();
};
