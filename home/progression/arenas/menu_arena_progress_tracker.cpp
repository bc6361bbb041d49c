#include "home/progression/arenas/menu_arena_progress_tracker.h"

#include <algorithm>
#include <cmath>

#include "core/localization/localization.h"
#include "core/sound_players/sound_controller.h"
#include "engine/base/format.h"
#include "engine/math/numbers.h"
#include "engine/motion/transform_tweens.h"
#include "engine/object/show.h"
#include "engine/ui/label.h"
#include "engine/ui/ui_particles.h"
#include "field/battlefield/map_controller.h"
#include "home/progression/arenas/arena_progression_panel.h"
#include "home/progression/menu_panel.h"
#include "player/arenas/arena_data.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/career/game_controller.h"
#include "player/catalogue/so_holder.h"
#include "ui/format_number.h"
#include "ui/panel_controller.h"

namespace {

constexpr float finalArenaSteps[] = {0.1f,   0.15f, 0.2f,   0.25f, 0.3f,   0.325f, 0.35f,
                                     0.375f, 0.4f,  0.425f, 0.45f, 0.475f, 0.5f};
constexpr int finalArenaStepCount = int(std::size(finalArenaSteps));

Ref<ArenaProgressionController> Progress() { return ArenaProgressionController::Instance(); }

void Punch(const Ref<SceneObject>& object) {
    object->transform.SetLocalScale(Vec3::One());
    Tweens::PunchScale(object, Vec3::One() * 0.5f, 0.5f, 2, 1);
}

}  // namespace

// Drawing it.

void MenuArenaProgressTracker::SetData(bool) {
    Draw(Progress()->GetCurrentArenaIndex(), Progress()->GetCurrentTrophies());
}
void MenuArenaProgressTracker::SetData(const ArenaProgressConclusionData& apcd) {
    Draw(apcd.arenaIndex, apcd.previousTrophiesInArena);
}

void MenuArenaProgressTracker::Draw(int arenaIndex, int trophies) {
    auto records = SOHolder::Instance();
    cachedArenaData = &records->GetArenaData(arenaIndex);
    arenaNumberField->SetText(
        Format(Quillon::Distribution::Localization::GetTranslation("menu_arena"), arenaIndex + 1));
    const bool isFinal = arenaIndex + 1 == int(records->GetArenas().size());
    Show(arenaPolygonGO, !isFinal);
    Show(colosseumImageGO, isFinal);
    Show(torchImageGO, isFinal);
    ShowTrophies(trophies);
    progressSlider->SetQuietly(ProgressOf(*cachedArenaData, trophies));
    SetRewardsData(*cachedArenaData);
    SetFinalReward();
    LayOutPoints();
}

void MenuArenaProgressTracker::ShowTrophies(int trophies) {
    const bool isEndless = cachedArenaData->maxTrophies == ArenaData::openEnd;
    Show(infinityGO, isEndless);
    const std::string end = isEndless ? "" : FormatNumber::Format(cachedArenaData->maxTrophies);
    trophiesAmountField->SetText(FormatNumber::Format(trophies) + "/" + end);
}

float MenuArenaProgressTracker::ProgressOf(const ArenaData& arena, int trophies) {
    if (arena.maxTrophies == ArenaData::openEnd)
        return CalculateFinalArenaProgress(trophies, Progress()->GetTrophiesPerWinLoseInFinalArena(),
                                           arena.trophiesRequired);
    const int span = arena.maxTrophies - arena.trophiesRequired;
    return span == 0 ? 0 : Clamp01(float(trophies - arena.trophiesRequired) / float(span));
}

// Quick at first, then ever more slowly, and never full.
float MenuArenaProgressTracker::CalculateFinalArenaProgress(int currentTrophies, int trophiesGainedPerWin,
                                                            int startingTrophies) {
    const int won = currentTrophies - startingTrophies, perWin = std::max(trophiesGainedPerWin, 1);
    const int beyond = won - finalArenaStepCount * perWin;
    if (beyond > 0) return Clamp01(0.5f + 0.49f * (1 - std::exp(-float(beyond) / float(100 * perWin))));
    const int wins = won / perWin;
    if (wins <= 0) return 0;
    if (wins >= finalArenaStepCount) return 0.5f;
    const float share = Clamp01(float(won % perWin) / float(perWin));
    return LerpUnclamped(finalArenaSteps[wins - 1], finalArenaSteps[wins], share);
}

// Only the next reward shows itself.
void MenuArenaProgressTracker::SetRewardsData(const ArenaData& arenaData) {
    const auto& rewards = arenaData.GetRewards();
    const int received = Progress()->NumberOfReceivedRewardsInArena(arenaData.arenaIndex);
    for (int i = 0; i < int(progressPoints.size()); ++i) {
        const auto& point = progressPoints[size_t(i)];
        const bool hasReward = i < arenaData.rewardsPerArena && i < int(rewards.size());
        point->Object()->SetActive(i <= arenaData.rewardsPerArena);
        point->ToggleVisualLine(i < arenaData.rewardsPerArena);
        if (hasReward) point->SetData(rewards[size_t(i)]);
        point->ToggleReward(hasReward && i == received);
    }
}

void MenuArenaProgressTracker::SetFinalReward() {
    const int next = cachedArenaData->arenaIndex + 1;
    const bool isLast = next >= int(SOHolder::Instance()->GetArenas().size());
    finalRewardCloudRect->Object()->SetActive(!isLast);
    if (!isLast) finalReward->Show(ArenaUnlock::Of(next));
    finalRewardCollectedGO->SetActive(false);
}

// Each stretch ends where its reward is earned.
void MenuArenaProgressTracker::LayOutPoints() {
    const auto thresholds = cachedArenaData->GetAllRewardThresholds();
    const float width = trackRect->Size().x;
    float start = 0;
    for (size_t i = 0; i < progressPoints.size(); ++i) {
        const bool isEndless = cachedArenaData->maxTrophies == ArenaData::openEnd;
        const float end = isEndless               ? 0
                          : i < thresholds.size() ? width * ProgressOf(*cachedArenaData, thresholds[i])
                                                  : width;
        auto rect = progressPoints[i]->Object()->Get<UiRect>();
        progressPoints[i]->Object()->SetActive(i <= thresholds.size() && !isEndless);
        rect->SetAnchoredPosition({start, rect->AnchoredPosition().y});
        rect->SetSize({end - start, rect->Size().y});
        start = end;
    }
}

// After a battle.

void MenuArenaProgressTracker::AnimateProgression(const ArenaProgressConclusionData& apcd, float duration) {
    const float goal = ProgressOf(*cachedArenaData, apcd.newTrophiesInArena);
    Tweens::Kill(progressSlider);
    Tweens::To(progressSlider, &Slider::Value, &Slider::SetQuietly, goal, duration);
    counting = Start(CountUp(apcd, duration));
}

void MenuArenaProgressTracker::ClaimUpTo(int from, int trophies, size_t& next) {
    const auto thresholds = cachedArenaData->GetAllRewardThresholds();
    const auto& rewards = cachedArenaData->GetRewards();
    for (; next < thresholds.size() && thresholds[next] <= trophies; ++next) {
        if (thresholds[next] <= from || next >= progressPoints.size() || next >= rewards.size()) continue;
        progressPoints[next]->SetData(rewards[next]);
        progressPoints[next]->TriggerClaimAnimation();
    }
}

Routine MenuArenaProgressTracker::CountUp(ArenaProgressConclusionData record, float duration) {
    const int from = record.previousTrophiesInArena, to = record.newTrophiesInArena;
    size_t next = 0;
    int shown = from;
    for (float elapsed = Time::Delta(); elapsed < duration; elapsed += Time::Delta()) {
        const int now = RoundToInt(float(from) + float(to - from) * std::min(elapsed / duration, 1.f));
        if (now != shown) {
            ShowTrophies(now);
            shown = now;
            ClaimUpTo(from, now, next);
        }
        co_await NextFrame();
    }
    ShowTrophies(to);
    ClaimUpTo(from, to, next);
    if (Progress()->GetHighestTrophyCount() < to) Progress()->SetHighestTrophyCountInSession(to);
    if (record.isArenaCompleted) co_await Celebrate(record);
}

// The end of the arena: its great reward, and on to the next one.
Routine MenuArenaProgressTracker::Celebrate(ArenaProgressConclusionData record) {
    SoundController::Play(SoundType::NewUnlock);
    if (auto menu = PanelController::Find<MenuPanel>()) menu->PlayConfetti();
    Ref<SceneObject> cloud = finalRewardCloudRect->Object();
    if (cloud->IsActive()) {
        Punch(cloud);
        co_await Seconds(0.5f);
        if (wildCardsPI && finalReward->wildCardsItem->Object()->IsActive()) {
            wildCardsPI->Place().SetPosition(finalReward->wildCardsItem->Place().Position());
            wildCardsPI->Play();
        }
        finalRewardCollectedGO->SetActive(true);
        Punch(finalRewardCollectedGO);
        co_await Seconds(0.5f);
    }
    co_await Seconds(0.25f);
    if (auto maps = MapController::Instance(); maps && !maps->maps.empty())
        maps->SwitchArena(record.arenaIndex, record.arenaIndex + 1);
    SwitchArena();
}

void MenuArenaProgressTracker::SwitchArena() { counting = Start(SwitchArenaIE()); }

Routine MenuArenaProgressTracker::SwitchArenaIE() {
    auto rect = Get<UiRect>();
    const float x = rect->AnchoredPosition().x;
    const auto slide = [&](float y) {
        Tweens::To(rect, &UiRect::AnchoredPosition, &UiRect::SetAnchoredPosition, Vec2(x, y), 0.75f)
            .Eased(Ease::OutBack);
    };
    slide(shownHiddenYPos.y);
    co_await Seconds(0.75f);
    // What was won beyond the last arena's end is still to be counted.
    const auto rest = Progress()->GetActiveArenaProgressConclusionData();
    rest.IsEmpty() ? SetData(false) : SetData(rest);
    slide(shownHiddenYPos.x);
    co_await Seconds(0.75f);
    if (auto menu = PanelController::Find<MenuPanel>()) menu->HandleArenaProgression();
}

// Who has passed several at once sees the first one that is still to be won.
void MenuArenaProgressTracker::ShowNextReward(const ArenaReward* reward) {
    const int count = std::min(cachedArenaData->rewardsPerArena, int(progressPoints.size()));
    for (int i = 0; i < count; ++i) {
        if (progressPoints[size_t(i)]->GetArenaReward() != reward) continue;
        const int next = std::max(i + 1, Progress()->NumberOfReceivedRewardsInArena(cachedArenaData->arenaIndex));
        if (next < count) progressPoints[size_t(next)]->ShowRewardAnimation();
        return;
    }
}

void MenuArenaProgressTracker::OpenMap(bool atCurrentProgress) {
    GameController::Instance()->PlayClick();
    auto panels = PanelController::Instance();
    auto map = panels->GetPanel<ArenaProgressionPanel>();
    if (!map) return;
    atCurrentProgress ? map->SetToOpenAtCurrentProgress() : map->SetToOpenAtNextBigReward();
    panels->OpenSinglePanel(map);
}
