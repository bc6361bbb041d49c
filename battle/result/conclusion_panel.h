#pragma once
#include "battle/result/game_conclusion_data.h"
#include "battle/roster/unit_data.h"
#include "engine/motion/tween.h"
#include "ui/panel.h"

class ImageView;
class Label;
class UiRect;

// The result of a battle, over the battlefield: who has won, what it was worth, and the best soldier of a victory.
class ConclusionPanel : public UIPanel::Panel {
public:
    // Set by the scene.
    Ref<UiRect> bannerParent, contentRect;
    Ref<SceneObject> victoryBadge, defeatBadge, victoryRays;
    Ref<SceneObject> rewards, trophiesRect, coinsRect, woodRect;
    Ref<Label> trophiesText, coinsText, woodText;
    Ref<SceneObject> continueButton;
    Ref<SceneObject> MVPPanel;
    Ref<ImageView> MVPImage;
    Ref<Label> MVPName, MVPDamage, MVPKills;

    float countUpDuration = 0.45f;

    void Init() override;
    void SetData(bool hasWon, bool showRewards);
    void SetMVP(const UnitData& unit, int castleDamagePercent, int kills);
    void ShowMVP();
    void Open(float animTime, bool animateFade) override;
    void OnContinueClick();

private:
    Routine ShowRewards();
    void SpreadRewards(const GameConclusionData& battle) const;
    void CountUp(Ref<Label> label, int to, std::string prefix);

    bool hasWon = false, showsRewards = true;
};
