#include "home/retention/quests/shoot_with_different_units_quest_ui_handler.h"

#include "engine/ui/image_view.h"
#include "engine/ui/layout.h"
#include "player/catalogue/units_holder.h"

void ShootWithDifferentUnitsQuestUIHandler::PopulateIcons(int goal, const std::vector<std::string>& usedUnits) {
    SetGridLayoutProperties(goal);
    for (size_t slot = 0; slot < unitIcons.size(); ++slot) {
        auto icon = unitIcons[unitIcons.size() - 1 - slot];
        icon->Object()->SetActive(int(slot) < goal);
        const bool isUsed = slot < usedUnits.size();
        auto unit = isUsed ? UnitsHolder::Instance()->GetUnitDataById(usedUnits[slot]) : nullptr;
        icon->SetSprite(unit ? unit->questIcon : Sprite::Find(unknownUnitSprite));
        if (auto mark = icon->Object()->Child(0)) mark->SetActive(isUsed);
    }
}

// More of them stand closer together.
void ShootWithDifferentUnitsQuestUIHandler::SetGridLayoutProperties(int goal) {
    auto grid = Get<GridLayout>();
    grid->cell = goal < 5 ? Vec2(80, 80) : Vec2(64, 64);
    const int rows = goal > 8 ? 3 : 2;
    grid->columns = (goal + rows - 1) / rows;
    grid->spacing = {goal >= 9 ? -16.f : 0, goal >= 5 ? -12.f : 0};
    grid->LayOutSoon();
}
