#pragma once
#include "engine/motion/ease.h"
#include "engine/ui/label.h"
#include "home/retention/quests/quest_controller.h"

class UIQuestItem;
class UiRect;

// The quests of one period on the quest screen.
class UIQuestsHandler : public Component {
public:
    // Set by the scene.
    Ref<Label> timeRemainingField;
    Ref<SceneObject> itemTemplate, questGrid;
    Ref<SceneObject> newDayWeekGO;  // marks a fresh day or week

    std::vector<Ref<UIQuestItem>> quests;
    float itemDelay = 0.1f, scaleDuration = 0.3f, startScale = 0, endScale = 1;
    Ease scaleEase = Ease::OutBack;

    void PrepareItems(int count);
    void SetData(const QuestController::Quests& activeQuests, bool alreadySeen);
    void UpdateRefreshLabel(const std::string& timeRemaining);
    // Places begin anew behind the last one.
    Ref<UiRect> GetQuestRect(int index) const;
    // One quest after another comes up.
    Routine StaggerScale();
};
