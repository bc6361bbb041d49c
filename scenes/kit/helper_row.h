#pragma once
#include "scenes/kit/ui.h"

// What the row of an engineer or a trainer consists of, whatever its owner calls it.
struct HelperRow {
    Ref<ImageView>&plate, &face, &shadow;
    Ref<SceneObject>&here, &away;  // who has come, and who hasn't yet
    Ref<SceneObject>&info, &lock;
    Ref<Label>&level, &arena;
};

struct HelperRowLook {
    const char* picture;
    float inset, face, words;  // from the left: the margin, the face, and what is written beside it
    float letters;
};

// A face and its level, or its shadow and the arena where it waits.
void FillHelperRow(Ui row, const HelperRowLook& look, HelperRow parts);
