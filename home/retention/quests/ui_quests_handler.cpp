#include "home/retention/quests/ui_quests_handler.h"

#include "core/localization/localization.h"
#include "core/sound_players/sound_controller.h"
#include "engine/base/wrapped.h"
#include "engine/motion/transform_tweens.h"
#include "engine/ui/ui_rect.h"
#include "home/retention/quests/ui_quest_item.h"

void UIQuestsHandler::PrepareItems(int count) {
    for (int i = 0; i < count; ++i) {
        auto item = Instantiate(itemTemplate, questGrid);
        item->SetActive(true);
        quests.push_back(item->Get<UIQuestItem>());
    }
}

void UIQuestsHandler::SetData(const QuestController::Quests& activeQuests, bool alreadySeen) {
    for (size_t i = 0; i < quests.size(); ++i) {
        // A short list leaves the last places empty.
        quests[i]->Object()->SetActive(i < activeQuests.size());
        if (i < activeQuests.size()) quests[i]->SetData(activeQuests[i], alreadySeen);
    }
    if (newDayWeekGO) newDayWeekGO->SetActive(false);
}

void UIQuestsHandler::UpdateRefreshLabel(const std::string& timeRemaining) {
    timeRemainingField->SetText(Quillon::Distribution::Localization::GetTranslation("quests_timer") + " <uppercase>" +
                                timeRemaining);
}

Ref<UiRect> UIQuestsHandler::GetQuestRect(int index) const { return Wrapped(quests, index)->Get<UiRect>(); }

Routine UIQuestsHandler::StaggerScale() {
    std::vector<Ref<UIQuestItem>> shown;
    for (const auto& item : quests)
        if (item && item->Object()->IsActive()) shown.push_back(item);
    if (shown.empty()) co_return;
    if (newDayWeekGO) newDayWeekGO->SetActive(true);
    co_await Seconds(0.5f);
    Tween last;
    for (size_t i = 0; i < shown.size(); ++i) {
        Ref<SceneObject> object = shown[i]->Object();
        Tweens::Kill(object);
        object->transform.SetLocalScale(Vec3::One() * startScale);
        last = Tweens::Scale(object, endScale, scaleDuration)
                   .Eased(scaleEase)
                   .Delayed(float(i) * itemDelay)
                   .InRealTime()
                   .OnComplete([item = shown[i]] {
                       item->HandleButtonFromCached();
                       SoundController::Play(SoundType::Pop1);
                   });
    }
    while (last.IsRunning()) co_await NextFrame();
    if (newDayWeekGO) newDayWeekGO->SetActive(false);
}
