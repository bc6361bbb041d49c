#include "home/retention/quests/quests_bonus_item.h"

#include "core/sound_players/sound_controller.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "home/retention/quests/quest_chests.h"
#include "home/retention/quests/quest_controller.h"
#include "home/retention/quests/quests_panel.h"
#include "ui/format_number.h"
#include "ui/panel_controller.h"

void QuestsBonusItem::SetData() {
    auto quests = QuestController::Instance();
    const int done = quests->GetQuestExtraData().dailyCompletedCount, all = quests->GetDailyQuestCount();
    const bool isCompleted = done == all, isClaimed = quests->GetQuestExtraData().dailyBonusClaimed;
    rewardImage->SetSprite(ClosedChest(Chests::ChestType::Diamond));
    progressSlider->SetQuietly(float(done) / float(all));
    progressField->SetText(FormatNumber::Share(done, all));
    SetVisuals(isCompleted, isClaimed);
    claimedCheck->SetActive(isClaimed);
    if (readyToClaimPI) isClaimed ? readyToClaimPI->Stop() : readyToClaimPI->Play();
    claimButton->isInteractable = isCompleted && !isClaimed;
    if (auto panel = Panel(); panel && claimButton->isInteractable) panel->SetScrollTarget(Get<UiRect>());
}

void QuestsBonusItem::SetVisuals(bool completed, bool claimed) {
    const QuestBonusColorScheme& scheme = !completed ? uncompletedQBCS : claimed ? claimedQBCS : completedQBCS;
    outerGlow->SetColor(scheme.outerGlow);
    innerBackground->SetColor(scheme.innerBg);
    innerGlow->SetColor(scheme.innerGlow);
    progressBackground->SetColor(scheme.progressMain);
}

void QuestsBonusItem::ClaimReward() {
    claimButton->isInteractable = false;
    if (QuestController::Instance()->TryClaimDailyBonus()) {
        SoundController::Play(SoundType::MilestoneUnlock);
        ShowQueuedChests();
    }
    if (auto panel = Panel()) panel->SetData(true, true);
}

Ref<QuestsPanel> QuestsBonusItem::Panel() const { return PanelController::Find<QuestsPanel>(); }
