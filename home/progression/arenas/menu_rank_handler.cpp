#include "home/progression/arenas/menu_rank_handler.h"

#include <algorithm>
#include <limits>

#include "engine/math/numbers.h"
#include "engine/motion/transform_tweens.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "home/progression/arenas/rank_up_panel.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/arenas/rank_controller.h"
#include "ui/format_number.h"
#include "ui/panel_controller.h"

namespace {

constexpr float segmentSeconds = 1;

const std::vector<RankData>& Ranks() { return RankController::Instance()->ranks; }
int LastRank() { return int(Ranks().size()) - 1; }

}  // namespace

// The table.

int MenuRankHandler::GetRankIndexForTrophies(int trophies) {
    return RankController::Instance()->GetRankIndexBasedOnTrophies(trophies);
}
int MenuRankHandler::GetFloorForRank(int index) {
    return index < 1 ? 0 : Ranks()[size_t(index) - 1].trophiesNeededToRankUp;
}
int MenuRankHandler::GetCeilingForRank(int index) {
    return index >= LastRank() ? std::numeric_limits<int>::max() : Ranks()[size_t(index)].trophiesNeededToRankUp;
}

float MenuRankHandler::GetProgress01(int trophies, int index) {
    if (index >= LastRank()) return 1;
    const int floor = GetFloorForRank(index);
    return Clamp01(float(trophies - floor) / float(std::max(GetCeilingForRank(index) - floor, 1)));
}

// At rest.

void MenuRankHandler::Init(int trophies) {
    // What the last battle has brought is still to be counted.
    if (auto progress = ArenaProgressionController::Instance())
        if (const auto record = progress->GetActiveArenaProgressConclusionData(); record.arenaIndex != -1)
            trophies = record.previousTrophiesInArena;
    counting.Stop();
    _trophies = std::max(trophies, 0);
    Show(_trophies, RankIndex(), GetProgress01(_trophies, RankIndex()));
}

void MenuRankHandler::Show(int trophies, int rank, float fill) {
    ApplyRankVisuals(rank);
    progressFill->SetQuietly(fill);
    trophiesField->SetText(FormatNumber::Format(trophies));
}

void MenuRankHandler::ApplyRankVisuals(int index) {
    if (Ranks().empty()) return;
    const RankData& rank = Ranks()[size_t(std::clamp(index, 0, LastRank()))];
    rankNameField->SetText(rank.Title());
    rankPicture->SetSprite(rank.rankIcon);
}

// Counting.

void MenuRankHandler::ChangeTrophies(int delta) {
    if (delta != 0) SetTrophies(_trophies + delta);
}

void MenuRankHandler::SetTrophies(int absolute) {
    counting.Stop();
    counting = Start(AnimateTrophiesChange(std::max(absolute, 0)));
}

// From border to border of the ranks. A border itself belongs to the rank above it, unless the
// player comes down to it.
Routine MenuRankHandler::AnimateTrophiesChange(int to) {
    int now = _trophies, rank = RankIndex();
    float fill = GetProgress01(now, rank);
    while (now != to) {
        const bool isRising = to > now;
        const int end = isRising ? std::min(to, GetCeilingForRank(rank)) : std::max(to, GetFloorForRank(rank));
        const bool isAtBorder = end == (isRising ? GetCeilingForRank(rank) : GetFloorForRank(rank));
        Show(now, rank, fill);
        co_await AnimateFill(fill, GetProgress01(end, rank), now, end);
        now = end;
        fill = GetProgress01(now, rank);
        if (!isAtBorder) continue;
        rank = std::max(rank + (isRising ? 1 : -1), 0);
        fill = isRising ? 0 : 1;
        Show(now, rank, fill);
        Ref<SceneObject> picture = rankPicture->Object();
        Tweens::Complete(picture);
        Tweens::PunchScale(picture, Vec3::One() * 0.5f, 0.25f, 2, 1);
    }
    _trophies = to;
    Show(_trophies, RankIndex(), GetProgress01(_trophies, RankIndex()));
}

Routine MenuRankHandler::AnimateFill(float fromFill, float toFill, int from, int to) {
    for (float time = 0; time < segmentSeconds; time += Time::Delta()) {
        const float way = Eased(Ease::InOutSine, time / segmentSeconds);
        progressFill->SetQuietly(Lerp(fromFill, toFill, way));
        trophiesField->SetText(FormatNumber::Format(RoundToInt(Lerp(float(from), float(to), way))));
        co_await NextFrame();
    }
    progressFill->SetQuietly(toFill);
    trophiesField->SetText(FormatNumber::Format(to));
}

void MenuRankHandler::ShowRankPanel(bool isUp, int fromIndex, int toIndex) {
    auto panels = PanelController::Instance();
    auto panel = panels->GetPanel<RankUpPanel>();
    if (!isUp || !panel || Ranks().empty()) return;
    const auto rank = [](int index) { return Ranks()[size_t(std::clamp(index, 0, LastRank()))]; };
    panel->SetData(rank(fromIndex), rank(toIndex));
    panels->OpenSinglePanel(panel);
}
