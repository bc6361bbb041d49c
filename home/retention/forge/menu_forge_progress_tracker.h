#pragma once
#include "engine/math/color.h"
#include "engine/ui/controls.h"
#include "engine/ui/ui_particles.h"
#include "home/retention/forge/forge_rewards.h"
#include "home/retention/i_resettable.h"

class Label;
class ImageView;
class SimpleMenuUtilityItem;

// The forge's bar on the menu: how far it has got, and what comes next. When the menu hands out
// the stored experience, every point flies into it singly, and levels tick over with their
// rewards.
class MenuForgeProgressTracker : public Component, public IResettable {
public:
    // Set by the scene.
    Ref<SceneObject> forgeIcon, nextUnlockGO, nextRewardText, unlockCloudGO, twoChestRewards;
    Ref<Label> currentForgeLevelField, progressField, nextUnlockDescriptionField, rewardAmountField;
    Ref<Slider> progressSlider;
    Ref<SimpleMenuUtilityItem> helperItemNewUnlockRewardItem, wheelNewUnlockRewardItem;  // the next unlock
    Ref<SimpleMenuUtilityItem> helperItemRewardItem, wheelRewardItem;                    // of the next level
    Ref<ImageView> rewardImage;
    Color normalForgeRewardColor = Color::White(), passForgeRewardColor = Color::Hex(0xFFD24A);
    Ref<UiParticles> expPI, coinPI, woodPI, gemPI;
    Ref<UiRect> offerRect, temporaryTimerRect;
    Vec2 normalUnlockY, timerPosX;
    Ref<SceneObject> forgePassBackground, forgePassRewardLimitAlert;
    Ref<Label> forgePassRewardLimitSliderTextField;

    int cachedAccumulatedExp = 0, cachedStoredExp = 0;
    ForgeRewardType cachedRewardType = ForgeRewardType::None;

    void SetData(int accumulatedExp, int storedExp);
    void PlayAnimationRoutine();
    // Whether anything was cut short.
    bool StopAllAnimationRoutines();
    void OnAnyParticleFinished();
    bool IsHandingOut() const { return logicRoutine.IsRunning(); }
    bool IsAnimationComplete() const { return _animationComplete; }
    bool ToggleAnimationComplete(bool toggle) { return _animationComplete = toggle; }
    bool GetForceStopped() const { return forceStopped; }

    void ResetState() override;
    void OnPassActiveChanged(bool) { ResetState(); }
    void OpenForgePassRewardLimitAlertPopup();
    void OpenForgePanel();

private:
    void SetImmediateValues(int exp);
    void ShowNextReward(int level);
    void ShowPass();
    Routine AddExpRoutine(int stored);
    Routine ShowUnlocks();
    Routine Fill(float from, float to);
    void CelebrateLevel();
    bool IsPlaying() const { return logicRoutine.IsRunning() || fillRoutine.IsRunning(); }

    RoutineHandle logicRoutine, fillRoutine;
    bool forceStopped = false, _animationComplete = false;
};
