#include "home/workshop/works/ui_engineer_item.h"

#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "home/workshop/works/engineer_card.h"
#include "home/workshop/works/engineer_info_panel.h"
#include "home/workshop/works/engineers_controller.h"
#include "home/workshop/works/remaining_time.h"
#include "home/workshop/works/timed_castle_building_controller.h"
#include "sdk/network_date_time.h"
#include "ui/panel_controller.h"

void UIEngineerItem::SetData(int index, const EngineerData& data, bool isUnlocked) {
    engineerIndex = index;
    unlocked = isUnlocked;
    const auto looks = EngineersController::Instance()->GetEngineerVisualData(data.engineerName);
    for (const auto& image : {engineerImage, unavaiableEngineerImage})
        if (image && looks) image->SetSprite(looks->engineerIcon);
    EngineerCard::Tint(engineerBg, data.level);
    levelText->SetText(EngineerCard::LevelText(data.level));

    auto jobs = TimedCastleBuildingController::Instance();
    isWorking = unlocked && jobs->IsEngineerInUse(index);
    timeHolder->SetActive(isWorking);
    avaiableHolder->SetActive(unlocked);
    infoIcon->SetActive(unlocked);
    unavaiableHolder->SetActive(!unlocked);
    unlockAtArena->SetActive(!unlocked);
    unlockAtArenaText->SetText(Format("{0} {1}", Quillon::Distribution::Localization::GetTranslation("generic_arena"),
                                      data.unlockAtArena + 1));
    if (!isWorking) return;
    endTime = jobs->GetEngineersEndTime(index);
    SetTimeText();
}

void UIEngineerItem::OnFrame() {
    if (isWorking) SetTimeText();
}

void UIEngineerItem::SetTimeText() {
    const TimeSpan left = endTime - Mistvale::NetworkDateTime::Now();
    if (left <= TimeSpan())
        timeHolder->SetActive(false);
    else
        timeLeftField->SetText(RemainingTime::Clock(left));
}

void UIEngineerItem::OpenEngineerInfo() {
    if (!unlocked) return;
    auto jobs = TimedCastleBuildingController::Instance();
    if (jobs->IsEngineerInUse(engineerIndex))
        return jobs->OpenInfoForInProgress(jobs->GetEngineerBuildingTypeIndex(engineerIndex),
                                           jobs->GetEngineerBuildPosition(engineerIndex), engineerIndex);
    auto panels = PanelController::Instance();
    auto card = panels->GetPanel<EngineerInfoPanel>();
    if (!card) return;
    panels->OpenSinglePanel(card);
    card->SetData(EngineersController::Instance()->GetEngineerData(engineerIndex));
    card->MoveToFixedScreenPostition(engineerIndex);
}
