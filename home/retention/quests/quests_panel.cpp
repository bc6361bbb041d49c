#include "home/retention/quests/quests_panel.h"

#include <algorithm>

#include "core/sound_players/sound_controller.h"
#include "engine/math/numbers.h"
#include "engine/ui/layout.h"
#include "home/result/chest_opening_panel.h"
#include "home/retention/quests/quest_chests.h"
#include "home/retention/quests/quests_bonus_item.h"
#include "home/retention/quests/ui_quests_handler.h"
#include "home/shell/day_watch.h"
#include "ui/panel_controller.h"

void QuestsPanel::Init() {
    Panel::Init();
    auto quests = QuestController::Instance();
    if (!quests) return;
    dailyQuestHandler->PrepareItems(quests->GetDailyQuestCount());
    weeklyQuestHandler->PrepareItems(quests->GetWeeklyQuestCount());
    DayWatch::onDayBegun.Add(this, [this] {
        if (isOpen) Present();
    });
}

void QuestsPanel::Open(float animTime, bool animateFade) {
    scrollRect->SetNormalizedPosition({0, 0});
    Panel::Open(animTime, animateFade);
    Present();
}

void QuestsPanel::Present() {
    ShowQueuedChests();
    auto quests = QuestController::Instance();
    const bool dailiesSeen = quests->GetQuestExtraData().dailiesSeen;
    const bool weekliesSeen = quests->GetQuestExtraData().weekliesSeen;
    SetData(dailiesSeen, weekliesSeen);
    if (dailiesSeen && weekliesSeen) return ScrollToTarget(scrollTarget, true);
    openRoutine.Stop();
    openRoutine = Start(OpenQuestsSequence(dailiesSeen, weekliesSeen));
    if (!dailiesSeen) quests->ToggleDailiesSeen(true);
    if (!weekliesSeen) quests->ToggleWeekliesSeen(true);
}

void QuestsPanel::OnFrame() {
    if (!isOpen) return;
    auto quests = QuestController::Instance();
    dailyQuestHandler->UpdateRefreshLabel(quests->GetDailyRefreshLabel());
    weeklyQuestHandler->UpdateRefreshLabel(quests->GetWeeklyRefreshLabel());
}

void QuestsPanel::Close(float animTime, bool animateFade) {
    Panel::Close(animTime, animateFade);
    scrollTarget = nullptr;
    // A reveal that was cut short keeps no touches away the next time.
    touchBlocker->SetActive(false);
}

void QuestsPanel::SetData(bool dailiesSeen, bool weekliesSeen) {
    auto quests = QuestController::Instance();
    questsBonusItem->SetData();
    dailyQuestHandler->SetData(quests->GetActiveDailyQuests(), dailiesSeen);
    weeklyQuestHandler->SetData(quests->GetActiveWeeklyQuests(), weekliesSeen);
}

void QuestsPanel::SetScrollTarget(Ref<UiRect> target) {
    if (!scrollTarget) scrollTarget = target;
}

void QuestsPanel::ScrollToTarget(Ref<UiRect> target, bool smooth) {
    if (!target) return;
    scrollRoutine.Stop();
    scrollRoutine = Start(ScrollRoutine(target, smooth));
}

Routine QuestsPanel::OpenQuestsSequence(bool dailiesSeen, bool weekliesSeen) {
    const auto isSeen = [] { return !PanelController::IsOpen<ChestOpeningPanel>(); };
    co_await Until(isSeen);
    touchBlocker->SetActive(true);
    LayOut();
    co_await NextFrame();
    LayOut();
    SoundController::Play(SoundType::QuestNewDayWeek);
    if (!dailiesSeen) co_await dailyQuestHandler->StaggerScale();
    if (!weekliesSeen) {
        ScrollToTarget(weeklyQuestHandler->GetQuestRect(1), true);
        while (scrollRoutine.IsRunning()) co_await NextFrame();
        co_await weeklyQuestHandler->StaggerScale();
    }
    touchBlocker->SetActive(false);
    ScrollToTarget(scrollTarget, true);
}

// The target comes to stand a little right of the middle.
Routine QuestsPanel::ScrollRoutine(Ref<UiRect> target, bool smooth) {
    co_await Seconds(0.25f);
    LayOut();
    if (!target) co_return;
    const auto content = scrollRect->content;
    const float window = scrollRect->Get<UiRect>()->Size().x;
    const Rect bounds = target->Local();
    const Vec3 centre = target->Place().ToWorld(Vec3(bounds.x + bounds.width / 2, 0, 0));
    const float place = content->Place().ToLocal(centre).x - content->Local().x;
    const float end = std::clamp(0.55f * window - place, std::min(window - content->Size().x, 0.f), 0.f);
    const Vec2 start = content->AnchoredPosition();
    scrollRect->velocity = {};
    for (float way = smooth ? 0.f : 1.f; content; way += Time::Delta() * 5) {
        content->SetAnchoredPosition({Lerp(start.x, end, Clamp01(way)), start.y});
        if (way >= 1) co_return;
        co_await NextFrame();
    }
}

void QuestsPanel::LayOut() const {
    if (auto line = scrollRect->content->Get<LineLayout>()) line->LayOutNow();
}
