#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/ui_particles.h"
#include "home/retention/quests/quest_controller.h"
#include "ui/kit/background.h"

class ImageView;
class Label;
class QuestsPanel;
class ShootWithDifferentUnitsQuestUIHandler;

// One quest card: what to do, how far it has got, and what it pays. A tap fetches the reward, or
// leads to where the quest can be done.
class UIQuestItem : public Component {
public:
    // How a card looks while it is open, completed, or claimed.
    struct QuestColorScheme {
        std::string backgroundStyle;
        Color progressMain = Color::White();
    };

    // Set by the scene.
    Ref<ImageView> questImage, rewardImage;
    Ref<Label> questDescription, progressField, rewardAmount;
    Ref<ShootWithDifferentUnitsQuestUIHandler> shootWithDifferentUnits;
    Ref<Slider> progressSlider;
    Ref<ImageView> progressBackground;
    Ref<Tessaro::Background> mainBackground;
    Ref<SceneObject> wildCardsReward, claimedCheck, searchIcon;
    Ref<Label> wildCardsRewardAmount;
    Ref<UiParticles> readyToClaimPI;
    QuestColorScheme uncompletedQCS, completedQCS, claimedQCS;

    QuestController::Quest cachedQuestInstance;

    // An unseen one stays small, and deaf, until it pops in.
    void SetData(const QuestController::Quest& questInstance, bool alreadySeen);
    void HandleButton(bool isCompleted, bool isClaimed);
    void HandleButtonFromCached();
    void ClaimReward();
    // Where the quest can be done.
    void Redirect();

private:
    void ShowGoal();
    void ShowState();
    void SetRewardData();
    std::string Description() const;
    Ref<QuestsPanel> Panel() const;
    static void GoToBattle();
    static void GoToUnit(const std::string& cardId);
};
