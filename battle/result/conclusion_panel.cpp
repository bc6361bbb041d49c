/*
 * Plays the result of a battle as a timed sequence. SetData has to come before Open, because it
 * hides what will appear later and stores the two flags that ShowRewards reads. Open drops the
 * banner, unfolds the content and starts ShowRewards, which brings in the rewards one by one and
 * then the continue button. Pressing that button restarts the scene.
 */
#include "battle/result/conclusion_panel.h"

#include "battle/result/conclusion_controller.h"
#include "core/game/game_controller.h"
#include "core/localization/localization.h"
#include "core/sound_players/sound_controller.h"
#include "engine/motion/transform_tweens.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "engine/ui/ui_rect.h"
#include "ui/format_number.h"

namespace {

void PopIn(Ref<SceneObject> object) {
    object->SetActive(true);
    // Starting from nothing keeps the object from showing at full size before the tween takes
    // over; OutBack lets it swell a little past its size and settle.
    object->transform.SetLocalScale(Vec3::Zero());
    Tweens::Scale(object, 1, 0.25f).Eased(Ease::OutBack);
    if (auto sounds = SoundController::Instance()) sounds->PlaySoundEffect(SoundType::PopPositiveOne);
}

}  // namespace

void ConclusionPanel::Init() {
    Panel::Init();
    MVPPanel->SetActive(false);
}

void ConclusionPanel::SetData(bool won, bool showRewards) {
    hasWon = won;
    showsRewards = showRewards;
    victoryBadge->SetActive(won);
    defeatBadge->SetActive(!won);
    victoryRays->SetActive(won);
    // Rows start hidden because ShowRewards pops in just those that were earned.
    for (const auto& row : {trophiesRect, coinsRect, woodRect}) row->SetActive(false);
    rewards->SetActive(showRewards);
    continueButton->SetActive(false);
}

void ConclusionPanel::SetMVP(const UnitData& unit, int castleDamagePercent, int kills) {
    MVPImage->SetSprite(unit.unitIcon);
    MVPName->SetText(Quillon::Distribution::Localization::GetTranslation(unit.unitName_LOC));
    MVPDamage->SetText(std::to_string(castleDamagePercent) + "%");
    MVPKills->SetText(std::to_string(kills));
}

void ConclusionPanel::ShowMVP() { PopIn(MVPPanel); }

void ConclusionPanel::Open(float animTime, bool animateFade) {
    Panel::Open(animTime, animateFade);
    Ref<SceneObject> banner = bannerParent->Object(), content = contentRect->Object();
    // The height set in the scene is the goal: the banner is moved 700 away from it and slides
    // back.
    float y = banner->transform.LocalPosition().y;
    banner->transform.SetLocalPosition({banner->transform.LocalPosition().x, y + 700});
    Tweens::MoveY(banner, y, 0.65f).Eased(Ease::OutBack, 1);
    // Only the width starts at 0, so the content unfolds sideways.
    content->transform.SetLocalScale({0, 1, 1});
    Tweens::Scale(content, 1, 0.5f).Eased(Ease::OutCubic).Delayed(0.2f);
    Start(ShowRewards());
}

// Side by side around the middle, however many there are.
void ConclusionPanel::SpreadRewards(const GameConclusionData& battle) const {
    std::vector<Ref<SceneObject>> shown{trophiesRect};
    if (battle.coins > 0) shown.push_back(coinsRect);
    if (battle.wood > 0) shown.push_back(woodRect);
    // Places are 300 apart: three rewards stand at -300, 0 and 300, two at -150 and 150, and
    // trophies alone at 0.
    for (size_t i = 0; i < shown.size(); ++i)
        shown[i]->Get<UiRect>()->SetAnchoredPosition({300 * (float(i) - float(shown.size() - 1) / 2), 0});
}

// One row after another; the way on opens when all has been seen.
Routine ConclusionPanel::ShowRewards() {
    // Outlasts the banner, which takes 0.65 seconds, and the content, which is done after 0.7.
    co_await Seconds(0.9f);
    // The routine works on its own copy of the result, so the amounts stay the same across its
    // waits.
    if (auto battle = ConclusionController::Instance()->gameConclusion; battle && showsRewards) {
        SpreadRewards(*battle);
        PopIn(trophiesRect);
        // The sign comes from the prefix, so a loss counts up from 0 as well.
        CountUp(trophiesText, battle->trophies, hasWon ? "+" : "<color=red>-");
        co_await Seconds(0.35f);
        // Doubling applies to coins and wood, not to trophies.
        int factor = battle->wasDoubled ? 2 : 1;
        if (battle->coins > 0) {
            PopIn(coinsRect);
            CountUp(coinsText, battle->coins * factor, "+");
            co_await Seconds(0.35f);
        }
        if (battle->wood > 0) {
            PopIn(woodRect);
            CountUp(woodText, battle->wood * factor, "+");
        }
    }
    // One second is longer than countUpDuration, so the last number stands still before the button
    // appears.
    co_await Seconds(showsRewards ? 1 : 0.2f);
    PopIn(continueButton);
}

void ConclusionPanel::CountUp(Ref<Label> label, int to, std::string prefix) {
    // Label and prefix are captured by value, since the tween calls this long after CountUp has
    // returned.
    auto show = [label, prefix](float now) { label->SetText(prefix + FormatNumber::Format(RoundToInt(double(now)))); };
    // Replaces the old text at once, before the tween's first step.
    show(0);
    Tweens::Between<float>(label, 0, float(to), countUpDuration, show).Eased(Ease::Linear).InRealTime();
}

void ConclusionPanel::OnContinueClick() {
    GameController::Instance()->PlayClick();
    GameController::Instance()->RestartScene();
}
