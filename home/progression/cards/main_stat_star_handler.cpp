#include "home/progression/cards/main_stat_star_handler.h"

#include <algorithm>

#include "engine/math/numbers.h"
#include "engine/ui/image_view.h"
#include "player/utilities/utilities_controller.h"

void MainStatStarItem::SetData(float fill) { starImageFill->SetFill(Clamp01(fill)); }

void MainStatStarHandler::SetData(int level) {
    const int highest = UtilitiesController::Instance()->helperItemMaxLevel;
    const float filled = float(std::clamp(level, 0, highest)) / float(highest) * float(starItems.size());
    for (size_t i = 0; i < starItems.size(); ++i) starItems[i]->SetData(filled - float(i));
}
