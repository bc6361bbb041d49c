#include "home/progression/arenas/rank_screen.h"

#include <cmath>

#include "core/sound_players/sound_controller.h"
#include "engine/math/numbers.h"
#include "engine/motion/sequence.h"
#include "engine/motion/transform_tweens.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "home/progression/arenas/menu_rank_handler.h"
#include "ui/format_number.h"

namespace {

constexpr float fillPerSecond = 2;
constexpr double secondsToSwitch = 1.2, secondsToRead = 2.8;

int FloorOf(int rank) { return MenuRankHandler::GetFloorForRank(rank); }
int CeilingOf(int rank) { return RankController::Instance()->GetRankDataByIndex(rank).trophiesNeededToRankUp; }
float FillOf(int trophies, int rank) {
    return Remap(float(trophies), float(FloorOf(rank)), float(CeilingOf(rank)), 0, 1);
}

void Hop(const Ref<ImageView>& picture) {
    Ref<SceneObject> object = picture->Object();
    Tweens::Kill(object);
    Sequence(object).Append(Tweens::Scale(object, 1, 0.2f)).Append(Tweens::Scale(object, 1.2f, 0.2f));
}

}  // namespace

void RankScreen::ShowRank(const RankData& rank) {
    rankUpNameText->SetText(rank.Title());
    rankUpIconImg->SetSprite(rank.rankIcon);
}

void RankScreen::ShowPreviousRank() {
    ShowRank(RankController::Instance()->GetRankDataByIndex(previousRank));
    rankUpScreen->SetActive(true);
    presenting.Stop();
    presenting = Start(Present());
}

void RankScreen::ShowCurrentRank() { ShowRank(RankController::Instance()->GetRankDataByIndex(currentRank)); }

void RankScreen::CloseRankUp() { rankUpScreen->SetActive(false); }

Routine RankScreen::Present() {
    Ref<SceneObject> picture = rankUpIconImg->Object();
    picture->transform.SetLocalScale(Vec3::One());
    Tweens::ShakeRotation(picture, 9, float(secondsToSwitch));
    co_await Seconds(secondsToSwitch);
    if (auto moving = picture->Get<RankUpAnimEvent>()) moving->SwitchToNewRank();
    Tweens::PunchScale(picture, Vec3::One() * 0.35f, 0.5f, 2, 1);
    co_await Seconds(secondsToRead);
    CloseRankUp();
}

void RankUpAnimEvent::SwitchToNewRank() {
    SoundController::Play(SoundType::RankUp);
    if (auto screen = GetInParents<RankScreen>()) screen->ShowCurrentRank();
}

// The bar that counts on.

void RankScreen::UpdateMenuRankInfo(int rank, int trophies) {
    const RankData& data = RankController::Instance()->GetRankDataByIndex(rank);
    rankIcon->SetSprite(data.rankIcon);
    rankInfoText->SetText(data.Title());
    menuRankTrophiesText->SetText(FormatNumber::Format(trophies));
}

void RankScreen::ShowCurrentRankData(int previousTrophies, int newTrophies) {
    const int rank = RankController::Instance()->GetRankIndexBasedOnTrophies(previousTrophies);
    UpdateMenuRankInfo(rank, previousTrophies);
    rankFill->SetQuietly(FillOf(previousTrophies, rank));
    counting.Stop();
    if (previousTrophies != newTrophies) counting = Start(Count(previousTrophies, newTrophies));
}

Routine RankScreen::Count(int from, int to) {
    auto ranks = RankController::Instance();
    const int first = ranks->GetRankIndexBasedOnTrophies(from), last = ranks->GetRankIndexBasedOnTrophies(to);
    const bool isRise = first < last;
    Stretch way{last, FillOf(from, first), FillOf(to, last), from, to};
    if (first != last) {
        // To the end of the old rank, and on from the near end of the new one.
        const int border = isRise ? CeilingOf(first) : FloorOf(first);
        const Stretch rest{first, way.fromFill, isRise ? 1.f : 0.f, from, border};
        co_await Fill(rest);
        UpdateMenuRankInfo(first, border);
        Hop(rankIcon);
        way = {last, isRise ? 0.f : 1.f, way.toFill, isRise ? FloorOf(last) : CeilingOf(last), to};
    }
    co_await Fill(way);
    UpdateMenuRankInfo(last, to);
}

Routine RankScreen::Fill(Stretch stretch) {
    const float length = stretch.toFill - stretch.fromFill;
    for (float fill = stretch.fromFill; std::abs(stretch.toFill - fill) >= 0.001f;) {
        fill = MoveTowards(fill, stretch.toFill, fillPerSecond * Time::Delta());
        rankFill->SetQuietly(Clamp01(fill));
        const float share = (fill - stretch.fromFill) / length;
        UpdateMenuRankInfo(stretch.rank, RoundToInt(Lerp(float(stretch.from), float(stretch.to), share)));
        co_await NextFrame();
    }
}
