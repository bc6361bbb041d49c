#pragma once
#include "engine/motion/tween.h"
#include "field/battlefield/enviromental_effects_controller.h"
#include "home/result/game_conclusion_data.h"
#include "player/catalogue/unit_data.h"
#include "ui/panel.h"

class ImageView;
class Label;
class MovingArrowMultiplier;
class UiRect;

// How a victory looks, or a defeat.
struct ConclusionPanelResultVisuals {
    Color glowColor;
    std::string rewardStyle;
    EnviromentalEffectType weather{};
};

// The result of a battle, over the battlefield: who has won, what it was worth, and the best soldier of a victory. For
// a video, coins and wood are multiplied by what the player's aim at the dial was worth.
class ConclusionPanel : public UIPanel::Panel {
public:
    // Set by the scene.
    Ref<UiRect> bannerParent, contentRect;
    Ref<SceneObject> victoryBadge, defeatBadge, victoryBackground, defeatBackground;
    Ref<ImageView> topGlow, botGlow;
    ConclusionPanelResultVisuals victoryVisuals, defeatVisuals;
    Ref<SceneObject> rewards, trophiesRect, coinsRect, woodRect;
    Ref<Label> trophiesText, coinsText, woodText;
    Ref<SceneObject> continueButton;
    Ref<SceneObject> offer;  // the dial and its button
    Ref<MovingArrowMultiplier> arrow;
    Ref<Label> doubleMoneyLabel, doubleWoodLabel;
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

    void OnAdWatchSuccess();
    void DoubleMoneyFailed();

    // As one or the other, for whoever builds this screen.
    void debug_SetVisualsVictory() { SetVisuals(true); }
    void debug_SetVisualsDefeat() { SetVisuals(false); }

private:
    void SetVisuals(bool won);
    // Whether there is anything to multiply.
    bool ShouldShowRV() const;
    Routine DoubleMoneySuccess();
    void ShowContinueButton();
    Routine ShowRewards();
    void SpreadRewards(const GameConclusionData& battle) const;
    void CountUp(Ref<Label> label, int from, int to, std::string prefix = "");

    bool hasWon = false, showsRewards = true;
    RoutineHandle reveal;
};
