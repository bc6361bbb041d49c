#pragma once
#include <memory>

#include "home/retention/streak/login_streak_data.h"
#include "ui/panel.h"

class ImageView;
class Label;
struct Sprite;

// Shows what a day of the streak has paid. Chests and units have their own ceremonies.
class LoginStreakRewardsPanel : public UIPanel::Panel {
public:
    static inline Ref<LoginStreakRewardsPanel> Instance;

    // Set by the scene.
    Ref<ImageView> icon;
    Ref<Label> amountText;
    Ref<SceneObject> pressDetector;  // asleep at first, so that no tap meant for the calendar closes this

    void Init() override;
    void Open(float animTime = FadeSeconds, bool animateFade = true) override;
    void SetData(const LoginStreakRewardData& rewardData, std::shared_ptr<const Sprite> sprite);
    void ClosePanel();
    // A point for the forge flies from there, a place in the world, to its counter.
    void SetPositionAndPlay(Vec3 position);
};
