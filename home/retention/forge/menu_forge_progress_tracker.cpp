#include "home/retention/forge/menu_forge_progress_tracker.h"

#include "core/game_settings.h"
#include "core/localization/localization.h"
#include "core/sound_players/sound_controller.h"
#include "core/usual_pace.h"
#include "engine/base/format.h"
#include "engine/math/numbers.h"
#include "engine/motion/transform_tweens.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "home/progression/cards/chest_controller.h"
#include "home/progression/cards/simple_reward_items.h"
#include "home/progression/utilities/new_utility_panel.h"
#include "home/result/chest_opening_panel.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/forge/forge_pass_controller.h"
#include "home/retention/forge/forge_pass_rewards_alert_panel.h"
#include "home/retention/forge/forge_pass_timer_presenter.h"
#include "home/retention/forge/forge_rewards_manager.h"
#include "home/retention/tutorial/utilities_tutorial_controller.h"
#include "home/shell/particle_image_controller.h"
#include "home/shell/top_bar_panel.h"
#include "player/catalogue/helper_item_so.h"
#include "ui/format_number.h"
#include "ui/panel_controller.h"
#include "ui/vibrations_controller.h"

using enum ForgeRewardType;

namespace {

void Show(const Ref<SimpleMenuUtilityItem>& item, bool isShown, const std::shared_ptr<const Sprite>& sprite) {
    item->Object()->SetActive(isShown);
    if (isShown) item->SetData(sprite);
}

Ref<TopBarPanel> TopBar() { return PanelController::Find<TopBarPanel>(); }

void SetX(const Ref<UiRect>& rect, float x) { rect->SetAnchoredPosition({x, rect->AnchoredPosition().y}); }

// The more there is to hand out, the faster it goes.
float HandOutSpeed(int stored) {
    if (*UsualPace::isHurried) return UsualPace::TimeScale();
    return std::clamp(float(stored / 10) * 0.5f + 1, 2.f, 3.f);
}

bool HasUtilities(const ForgeRewardsManager::LevelUpCache& found) {
    return !found.unlockedHelpers.empty() || !found.unlockedWheels.empty();
}

// One kind at a time; helper items come first.
void ShowWhereUtilitiesAre(const ForgeRewardsManager::LevelUpCache& found) {
    auto lesson = UtilitiesTutorialController::Instance();
    if (!lesson || !HasUtilities(found)) return;
    using enum UtilitiesTutorialType;
    if (found.unlockedHelpers.empty()) {
        lesson->TriggerTutorial(wheels);
        return;
    }
    for (const auto& helper : found.unlockedHelpers)
        if (lesson->TriggerTutorial(helper->itemType == HelperItemType::Offensive ? offensive : defensive)) return;
}

}  // namespace

void MenuForgeProgressTracker::SetData(int accumulatedExp, int storedExp) {
    cachedAccumulatedExp = accumulatedExp;
    cachedStoredExp = storedExp;
    expPI->StopAndClear();  // the points that still fly are among them
    SetImmediateValues(accumulatedExp);
    ShowPass();
}

void MenuForgeProgressTracker::ResetState() {
    if (!IsPlaying()) SetImmediateValues(ForgeController::Instance()->GetForgeSaveData().accumulatedExp);
    ShowPass();
}

void MenuForgeProgressTracker::SetImmediateValues(int exp) {
    auto forge = ForgeController::Instance();
    int level = forge->GetLevelFromExp(exp);
    currentForgeLevelField->SetText(std::to_string(level));
    ShowNextReward(level + 1);
    progressSlider->SetQuietly(forge->GetProgressToNextLevel(exp));
    progressField->SetText(FormatNumber::Share(forge->GetExtraExp(exp), forge->GetExpForNextLevel(level)));
}

void MenuForgeProgressTracker::ShowNextReward(int level) {
    auto forge = ForgeController::Instance();
    int unlockLevel = 0;
    ForgeRewardType unlock = None;
    std::shared_ptr<const Sprite> picture;
    forge->GetNextUnlockReward(level, unlockLevel, unlock, picture);
    Show(helperItemNewUnlockRewardItem, unlock == HelperItem, picture);
    Show(wheelNewUnlockRewardItem, unlock == Wheel, picture);

    cachedRewardType = forge->GetRewardTypeForLevel(level);
    bool isUnlock = cachedRewardType == HelperItem || cachedRewardType == Wheel;
    bool announcesUnlock = !isUnlock && unlockLevel <= forge->HighestUnlockLevel();
    auto pass = ForgePassController::Instance();
    bool isEligible = !isUnlock && pass && pass->IsEligibleForPassReward(level);
    auto reward = forge->GetRewardSpriteForLevel(level, isEligible);
    Show(helperItemRewardItem, cachedRewardType == HelperItem, reward);
    Show(wheelRewardItem, cachedRewardType == Wheel, reward);
    nextRewardText->SetActive(false);
    nextUnlockGO->SetActive(announcesUnlock);
    unlockCloudGO->SetActive(isUnlock);
    SetX(temporaryTimerRect, announcesUnlock ? timerPosX.y : timerPosX.x);
    offerRect->SetAnchoredPosition({0, isUnlock ? normalUnlockY.y : normalUnlockY.x});
    rewardImage->Object()->SetActive(!isUnlock);
    rewardAmountField->Object()->SetActive(!isUnlock);
    if (announcesUnlock)
        nextUnlockDescriptionField->SetText(
            Format("{0} {1}:", Quillon::Distribution::Localization::GetTranslation("generic_lv"), unlockLevel));
    if (isUnlock) return twoChestRewards->SetActive(false);
    rewardImage->SetSprite(reward);
    rewardAmountField->SetText(cachedRewardType == Chest
                                   ? (isEligible ? "2x" : "1x")
                                   : FormatNumber::Format(forge->GetRewardAmountForLevel(level, false)));
    rewardAmountField->SetColor(isEligible ? passForgeRewardColor : normalForgeRewardColor);
}

void MenuForgeProgressTracker::ShowPass() {
    auto pass = ForgePassController::Instance();
    forgePassBackground->SetActive(pass && pass->IsForgePassActive());
    if (auto timer = Get<ForgePassTimerPresenter>()) timer->HandleTemporaryPassInfoAndSubscribe();
    bool isFull = ForgeController::Instance()->ShouldShowForgePassMenuAlert();
    int limit = Ravelok::ForgeFeatures::GetConfig()->pastCollectableRewards;
    forgePassRewardLimitAlert->SetActive(isFull);
    forgePassRewardLimitSliderTextField->SetText(FormatNumber::Share(limit, limit));
    forgeIcon->SetActive(!isFull);
}

void MenuForgeProgressTracker::OpenForgePassRewardLimitAlertPopup() {
    PanelController::Instance()->OpenSinglePanel<ForgePassRewardsAlertPanel>();
}

void MenuForgeProgressTracker::OpenForgePanel() { ForgeController::Instance()->OpenForgePanel(false); }

// Handing out.

void MenuForgeProgressTracker::PlayAnimationRoutine() {
    forceStopped = _animationComplete = false;
    logicRoutine.Stop();
    logicRoutine = Start(AddExpRoutine(cachedStoredExp));
}

bool MenuForgeProgressTracker::StopAllAnimationRoutines() {
    forceStopped |= IsPlaying();
    if (!forceStopped) return false;
    logicRoutine.Stop();
    fillRoutine.Stop();
    Time::SetScale(UsualPace::TimeScale());
    return true;
}

Routine MenuForgeProgressTracker::AddExpRoutine(int stored) {
    auto bar = TopBar();
    if (bar && bar->GetForgeIconRect()) expPI->Place().SetPosition(bar->GetForgeIconRectPosition());
    Time::SetScale(HandOutSpeed(stored));
    int exp = cachedAccumulatedExp;
    while (stored >= 1) {
        co_await Seconds(0.4);
        expPI->Play();
        if (bar) bar->UpdateForgeExp(--stored);
        if (bar && stored == 0) AfterReal(0.25, [bar] { bar->ToggleForgeExp(false); });
        if (ForgeController::Instance()->GetExtraExp(++exp) == 0) co_await Seconds(0.4);
    }
    Time::SetScale(UsualPace::TimeScale());
    co_await ShowUnlocks();
    _animationComplete = true;
}

// What the last levels have opened, one thing after another.
Routine MenuForgeProgressTracker::ShowUnlocks() {
    auto found = ForgeController::Instance()->Get<ForgeRewardsManager>()->LastSimulation;
    auto panels = PanelController::Instance();
    bool hasUnlocks = found && found->AnyUnlocks();
    if (!hasUnlocks) co_return;
    co_await Seconds(1);
    if (auto news = panels->GetPanel<NewUtilityPanel>(); news && HasUtilities(*found)) {
        panels->OpenSinglePanel(news);
        news->SetDataAndDisplay(found);
        co_await Until([news] { return !news || !news->isOpen; });
    }
    if (!found->chestRewards.empty()) {
        ChestController::Instance()->ShowChestOpening();
        co_await Until([panels] {
            auto chests = panels->GetPanel<ChestOpeningPanel>();
            return !chests || !chests->isOpen;
        });
    }
    ShowWhereUtilitiesAre(*found);
}

// One point has arrived.
void MenuForgeProgressTracker::OnAnyParticleFinished() {
    if (forceStopped) return;
    auto forge = ForgeController::Instance();
    float from = forge->GetProgressToNextLevel(cachedAccumulatedExp);
    float to = forge->GetProgressToNextLevel(++cachedAccumulatedExp);
    bool isNewLevel = forge->IsExactlyLevelPointBasedOnExp(cachedAccumulatedExp);
    SoundController::Play(isNewLevel ? SoundType::TheForgeRewardUpgrade : SoundType::TheForgeNormalUpgrade);
    if (isNewLevel)
        VibrationsController::VibrateMedium();
    else
        VibrationsController::VibrateSoft();
    fillRoutine.Stop();
    fillRoutine = Start(Fill(from, isNewLevel ? 1 : to));
}

Routine MenuForgeProgressTracker::Fill(float from, float to) {
    // It keeps pace with the points however fast they come: a level that is cut short would not pay for the eye.
    constexpr float seconds = 0.25f;
    for (float time = 0; time < seconds; time += Time::Delta()) {
        progressSlider->SetQuietly(Lerp(from, to, Eased(Ease::InOutSine, time / seconds)));
        co_await NextFrame();
    }
    progressSlider->SetQuietly(to);
    if (to >= 1) {
        CelebrateLevel();
        co_await Seconds(0.5);
    }
    SetImmediateValues(cachedAccumulatedExp);
}

void MenuForgeProgressTracker::CelebrateLevel() {
    auto forge = ForgeController::Instance();
    int cost = forge->GetExpForNextLevel(forge->GetLevelFromExp(cachedAccumulatedExp) - 1);
    progressField->SetText(FormatNumber::Share(cost, cost));
    bool isUnlock = cachedRewardType == HelperItem || cachedRewardType == Wheel;
    Ref<SceneObject> shown = cachedRewardType == HelperItem ? helperItemRewardItem->Object()
                             : cachedRewardType == Wheel    ? wheelRewardItem->Object()
                                                            : rewardImage->Object();
    Tweens::Complete(shown);
    Tweens::PunchScale(shown, Vec3::One() * (isUnlock ? 0.125f : 0.25f), 0.25f, 2, 1);
    const auto fly = [](const Ref<UiParticles>& burst, CurrencyType type) {
        if (auto bar = TopBar()) burst->target = bar->GetCurrencyIconRect(type);
        if (auto flights = ParticleImageController::Instance()) flights->PlayCurrency(burst, type, "Forge");
    };
    if (cachedRewardType == Gem) fly(gemPI, CurrencyType::Gems);
    if (cachedRewardType == Wood) fly(woodPI, CurrencyType::Wood);
    if (cachedRewardType == Coin) fly(coinPI, CurrencyType::Coin);
}
