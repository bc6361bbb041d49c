#pragma once
#include "engine/ui/scroll_view.h"
#include "ui/panel.h"

class QuestsBonusItem;
class UIQuestsHandler;

// The quests of the day and of the week, side by side in one view. What is new pops in, one after
// another; otherwise the view goes to the first reward that waits.
class QuestsPanel : public UIPanel::Panel {
public:
    // Set by the scene.
    Ref<QuestsBonusItem> questsBonusItem;
    Ref<UIQuestsHandler> dailyQuestHandler, weeklyQuestHandler;
    Ref<SceneObject> touchBlocker;
    Ref<ScrollView> scrollRect;

    void Init() override;
    void Open(float animTime = FadeSeconds, bool animateFade = true) override;
    void Close(float animTime = FadeSeconds, bool animateFade = true) override;

    void SetData(bool dailiesSeen, bool weekliesSeen);
    // The first one counts until the panel closes.
    void SetScrollTarget(Ref<UiRect> target);
    void ScrollToTarget(Ref<UiRect> target, bool smooth);

    void OnFrame() override;

private:
    void Present();
    Routine OpenQuestsSequence(bool dailiesSeen, bool weekliesSeen);
    Routine ScrollRoutine(Ref<UiRect> target, bool smooth);
    void LayOut() const;

    Ref<UiRect> scrollTarget;
    RoutineHandle openRoutine, scrollRoutine;
};
