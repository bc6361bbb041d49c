#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/ui_particles.h"
#include "ui/kit/background.h"

class ImageView;
class Label;
class QuestsPanel;

// The splendid chest for whoever has done all quests of the day.
class QuestsBonusItem : public Component {
public:
    struct QuestBonusColorScheme {
        Color outerGlow, innerBg, innerGlow, progressMain;
    };

    // Set by the scene.
    Ref<ImageView> rewardImage, outerGlow, innerGlow;
    Ref<Slider> progressSlider;
    Ref<Label> progressField;
    Ref<UiParticles> readyToClaimPI;
    Ref<ImageView> innerBackground, progressBackground;
    Ref<SceneObject> claimedCheck;
    QuestBonusColorScheme uncompletedQBCS, completedQBCS, claimedQBCS;
    Ref<Button> claimButton;

    void SetData();
    void SetVisuals(bool completed, bool claimed);
    void ClaimReward();

private:
    Ref<QuestsPanel> Panel() const;
};
