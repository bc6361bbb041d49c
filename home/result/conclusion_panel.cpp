#include "home/result/conclusion_panel.h"

#include "core/localization/localization.h"
#include "core/sound_players/sound_controller.h"
#include "engine/motion/transform_tweens.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "engine/ui/ui_rect.h"
#include "field/battle/battle_controller.h"
#include "home/result/conclusion_controller.h"
#include "home/result/moving_arrow_multiplier.h"
#include "player/career/game_controller.h"
#include "ui/format_number.h"
#include "ui/impatience.h"
#include "ui/kit/background.h"
#include "ui/kit/background_style.h"

namespace {

constexpr double secondsToWayOn = 3;  // beside an offer

void PopIn(Ref<SceneObject> object) {
    object->SetActive(true);
    object->transform.SetLocalScale(Vec3::Zero());
    Tweens::Scale(object, 1, 0.25f).Eased(Ease::OutBack);
    SoundController::Play(SoundType::PopPositiveOne);
}

}  // namespace

void ConclusionPanel::Init() {
    Panel::Init();
    auto impatience = Object()->Add<Impatience>();
    impatience->isOnlyShowing = [this] { return reveal.IsRunning(); };
    impatience->bringsButtons = true;
    for (const auto& object : {MVPPanel, offer}) object->SetActive(false);
    for (const auto& label : {doubleMoneyLabel, doubleWoodLabel}) label->Object()->SetActive(false);
    BattleController::onMVPShown.Add(this, [this](const UnitData& unit, int castleDamagePercent, int kills) {
        SetMVP(unit, castleDamagePercent, kills);
        ShowMVP();
    });
}

void ConclusionPanel::SetVisuals(bool won) {
    hasWon = won;
    victoryBadge->SetActive(won);
    defeatBadge->SetActive(!won);
    victoryBackground->SetActive(won);
    defeatBackground->SetActive(!won);
    const auto& visuals = won ? victoryVisuals : defeatVisuals;
    for (const auto& glow : {topGlow, botGlow}) glow->SetColor(visuals.glowColor);
    for (const auto& row : {trophiesRect, coinsRect, woodRect})
        row->Get<Tessaro::Background>()->SetStyle(Tessaro::BackgroundStyle::Find(visuals.rewardStyle));
    if (auto weather = EnviromentalEffectsController::Instance()) weather->PlayEnviromentalEffect(visuals.weather);
    const auto& background = won ? victoryBackground : defeatBackground;
    background->transform.SetLocalPosition({2000, 0});
    Tweens::MoveX(background, 0, 1).Eased(Ease::OutCubic);
}

void ConclusionPanel::SetData(bool won, bool showRewards) {
    SetVisuals(won);
    showsRewards = showRewards;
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
    float y = banner->transform.LocalPosition().y;
    banner->transform.SetLocalPosition({banner->transform.LocalPosition().x, y + 700});
    Tweens::MoveY(banner, y, 0.65f).Eased(Ease::OutBack, 1);
    content->transform.SetLocalScale({0, 1, 1});
    Tweens::Scale(content, 1, 0.5f).Eased(Ease::OutCubic).Delayed(0.2f);
    reveal = Start(ShowRewards());
}

// Side by side around the middle, however many there are.
void ConclusionPanel::SpreadRewards(const GameConclusionData& battle) const {
    std::vector<Ref<SceneObject>> shown{trophiesRect};
    if (battle.coins > 0) shown.push_back(coinsRect);
    if (battle.wood > 0) shown.push_back(woodRect);
    for (size_t i = 0; i < shown.size(); ++i)
        shown[i]->Get<UiRect>()->SetAnchoredPosition({300 * (float(i) - float(shown.size() - 1) / 2), 0});
}

// One row after another. Whoever wants no more than that goes on as soon as all has been seen.
Routine ConclusionPanel::ShowRewards() {
    const double opened = Time::Now();
    co_await Seconds(0.9f);
    if (auto battle = ConclusionController::Instance()->gameConclusion; battle && showsRewards) {
        SpreadRewards(*battle);
        PopIn(trophiesRect);
        CountUp(trophiesText, 0, battle->trophies, hasWon ? "+" : battle->trophies > 0 ? "<color=red>-" : "");
        co_await Seconds(0.35f);
        if (battle->coins > 0) {
            PopIn(coinsRect);
            CountUp(coinsText, 0, battle->coins + battle->Bonus(battle->coins));
            co_await Seconds(0.35f);
        }
        if (battle->wood > 0) {
            PopIn(woodRect);
            CountUp(woodText, 0, battle->wood + battle->Bonus(battle->wood));
        }
    }
    const bool hasOffer = ShouldShowRV();
    if (hasOffer) {
        co_await Seconds(0.25f);
        PopIn(offer);
    }
    co_await Seconds(hasOffer ? opened + secondsToWayOn - Time::Now() : showsRewards ? 1 : 0.2f);
    ShowContinueButton();
}

void ConclusionPanel::ShowContinueButton() {
    if (!continueButton->IsActive()) PopIn(continueButton);
}

void ConclusionPanel::CountUp(Ref<Label> label, int from, int to, std::string prefix) {
    auto show = [label, prefix](float now) { label->SetText(prefix + FormatNumber::Format(RoundToInt(double(now)))); };
    show(float(from));
    Tweens::Between<float>(label, float(from), float(to), countUpDuration, show).Eased(Ease::Linear).InRealTime();
}

void ConclusionPanel::OnContinueClick() {
    GameController::Instance()->PlayClick();
    GameController::Instance()->RestartScene();
}

// More for a video.

bool ConclusionPanel::ShouldShowRV() const {
    const auto& battle = ConclusionController::Instance()->gameConclusion;
    return showsRewards && battle && !battle->wasDoubled && battle->coins + battle->wood > 0;
}

// It is the player's from this moment on, whatever happens to the game.
void ConclusionPanel::OnAdWatchSuccess() {
    ConclusionController::Instance()->OnDoubleEndReward(arrow->multiplier);
    reveal.Stop();
    continueButton->SetActive(false);
    Start(DoubleMoneySuccess());
}

Routine ConclusionPanel::DoubleMoneySuccess() {
    const GameConclusionData battle = *ConclusionController::Instance()->gameConclusion;
    offer->SetActive(false);
    const auto multiply = [&](Ref<Label> label, Ref<Label> amount, int worth) {
        if (worth == 0) return;
        label->SetText(FormatNumber::Decimal(battle.multiplier) + "X");
        PopIn(label->Object());
        CountUp(amount, worth, worth + battle.Bonus(worth));
    };
    multiply(doubleMoneyLabel, coinsText, battle.coins);
    multiply(doubleWoodLabel, woodText, battle.wood);
    co_await Seconds(0.7f);
    ShowContinueButton();
}

void ConclusionPanel::DoubleMoneyFailed() {
    reveal.Stop();
    ShowContinueButton();
}
