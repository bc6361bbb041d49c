#pragma once
#include "scenes/kit/ui.h"

// The cards of the castle screen: what a block costs and takes, how far the works are, who an engineer is.
void AddCastleCards(Ui canvas);
// The little red mark: there is something to be had. Its number is absent where only that is told.
Made<ImageView> AddBadge(Ui to, float x, float y);
