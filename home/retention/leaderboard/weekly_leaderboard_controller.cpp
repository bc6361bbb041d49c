#include "home/retention/leaderboard/weekly_leaderboard_controller.h"

#include <algorithm>
#include <cmath>

#include "core/global_events.h"
#include "core/save/save_controller.h"
#include "engine/data/assets.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "engine/text/rich_text.h"
#include "home/match/leaderboard_controller.h"
#include "home/retention/leaderboard/animated_weekly_leaderboard_panel.h"
#include "home/retention/leaderboard/end_of_week_reward_panel.h"
#include "home/retention/leaderboard/weekly_leaderboard_utils.h"
#include "home/retention/leaderboard/wlb_qa_helper.h"
#include "player/career/profile_info_controller.h"
#include "player/purse/economy_scaler.h"
#include "sdk/network_date_time.h"
#include "ui/format_number.h"
#include "ui/panel_controller.h"

using Mistvale::NetworkDateTime;
using Rival = WeeklyLeaderboardPlayerEntry;

namespace {

constexpr const char* weekKey = "WeeklyLeaderboardData";
constexpr const char* rivalsKey = "WeeklyLeaderboardPlayersData";
constexpr const char* historyKey = "WeeklyHistoryData";
constexpr const char* rewardKey = "EndOfWeekAchievedReward";
constexpr const char* balanceKey = "LastBalanceUtc";
constexpr const char* avatarsKey = "LeaderboardPlayersAvatarUpdate";

const TimeSpan week = TimeSpan::FromDays(7);

template <class T>
void Store(const char* key, const T& value) {
    SaveController::Instance()->Save(key, false, value);
}

// The letters of a name in the units of which the hash is made.
std::u16string Units(const std::string& name) {
    std::u16string units;
    for (char32_t letter : FromUtf8(name)) {
        if (letter >= 0x10000) {
            units.push_back(char16_t(0xD7C0 + (letter >> 10)));
            letter = 0xDC00 | (letter & 0x3FF);
        }
        units.push_back(char16_t(letter));
    }
    return units;
}

// A number of the rival's own, the same in every run.
uint32_t NumberOf(const std::string& name) {
    uint32_t sums[] = {5381, 5381};
    int place = 0;
    for (char16_t unit : Units(name)) {
        if (!unit) break;
        uint32_t& sum = sums[place++ % 2];
        sum = (sum * 33) ^ unit;
    }
    uint32_t hash = sums[0] + sums[1] * 1566083941u;
    return hash >> 31 ? 0 - hash : hash;
}

int FinalPointsOf(const Rival& rival) {
    return rival.adjustedFinalPoints > 0 ? rival.adjustedFinalPoints : rival.finalPoints;
}

void Adjust(Rival& rival, int finalPoints) {
    bool canBe = rival.finalPoints > 0;
    rival.adjustedFinalPoints = canBe ? std::max(finalPoints, 0) : 0;
    rival.curveMultiplier = canBe ? float(rival.adjustedFinalPoints) / float(rival.finalPoints) : 1;
}

// More points stand higher, and of equal ones those that were won earlier.
bool StandsAbove(const Rival& a, const Rival& b) {
    return a.points != b.points ? a.points > b.points : a.lastUpdated < b.lastUpdated;
}

}  // namespace

struct WeeklyLeaderboardController::Config {
    int numberOfOtherPlayers = 99;
    Vec2 highestScoreBound, lowestScoreBound;
    int adjustingBound = 0;
    std::vector<EndOfWeekReward> endOfWeekRewards;

    static void Fields(auto& field) {
        field("numberOfOtherPlayers", &Config::numberOfOtherPlayers)("highestScoreBound", &Config::highestScoreBound);
        field("lowestScoreBound", &Config::lowestScoreBound)("adjustingBound", &Config::adjustingBound);
        field("endOfWeekRewards", &Config::endOfWeekRewards);
    }
};

int WeeklyLeaderboardPlayerEntry::GetTargetPoints(float normalizedTime) const {
    bool isHeldBack = adjustedFinalPoints != 0 && !WeeklyLeaderboardUtils::AreAlike(curveMultiplier, 1);
    float share = isHeldBack
                      ? WeeklyLeaderboardController::ScaleCurve(progressCurve, curveMultiplier).At(normalizedTime)
                      : progressCurve.At(normalizedTime);
    return int(std::floor(share * float(finalPoints)));
}

Curve WeeklyLeaderboardController::ScaleCurve(const Curve& source, float multiplier) {
    std::vector<Curve::Key> keys = source.Keys();
    for (size_t i = 1; i < keys.size(); ++i) keys[i].value *= float(i) / float(keys.size() - 1) * multiplier;
    if (!keys.empty()) keys[0].value = 0;
    return Curve(std::move(keys));
}

// The beginning of each scene.

void WeeklyLeaderboardController::OnInitialized() {
    ReadConfig();
    // Only now is the player's arena known: the scene has read the file before.
    for (EndOfWeekReward& reward : endOfWeekRewards) {
        reward.coinsAmount = EconomyScaler::Scale(reward.coinsAmount, CurrencyType::Coin);
        reward.woodAmount = EconomyScaler::Scale(reward.woodAmount, CurrencyType::Wood);
    }
    auto save = SaveController::Instance();
    weeklyHistoryData = WeeklyHistoryData(save->Load<WeeklyHistoryData::SaveData>(historyKey, false));
    endOfWeekAchievedReward = save->Load<EndOfWeekAchievedReward>(rewardKey, false);
    bool hadAvatars = save->Exists(avatarsKey);
    if (!hadAvatars) Store(avatarsKey, true);
    leaderboardData = save->Load<WeeklyLeaderboardData>(weekKey, false);
    // There is none yet, or it can't be read: nobody has won that one.
    if (leaderboardData->startedDateTime.IsNone())
        BeginWeek(NetworkDateTime::Now().Date());
    else
        ContinueWeek(hadAvatars);
    MoveRivalsOn();
    GlobalEvents::OnDailyTimerReset.Add(this, &WeeklyLeaderboardController::OnDayBegun);
}

void WeeklyLeaderboardController::OnDayBegun() {
    if (!CheckForNewWeek(leaderboardData->startedDateTime)) return;
    SettleWeek();
    MoveRivalsOn();
    if (endOfWeekAchievedReward.IsCollectable()) onRewardEarned();
}

// To where they are by now. Some have points as soon as a week begins.
void WeeklyLeaderboardController::MoveRivalsOn() {
    AdjustRivalsFinalPoints();
    SimulateFakePlayerProgress(leaderboardData->startedDateTime);
    Store(rivalsKey, leaderboardPlayersData);
}

void WeeklyLeaderboardController::ReadConfig() {
    auto config = endOfWeekRewards.empty() ? Assets<Config>::Load("config/weekly_leaderboard") : nullptr;
    if (!config) return;
    numberOfOtherPlayers = config->numberOfOtherPlayers;
    highestScoreBound = config->highestScoreBound;
    lowestScoreBound = config->lowestScoreBound;
    adjustingBound = config->adjustingBound;
    endOfWeekRewards = config->endOfWeekRewards;
}

void WeeklyLeaderboardController::BeginWeek(DateTime start) {
    leaderboardData = {start, 0, NetworkDateTime::Now()};
    SaveWeek();
    GenerateFakeLeaderboardEntries();
    Store(rivalsKey, leaderboardPlayersData);
}

void WeeklyLeaderboardController::ContinueWeek(bool hadAvatars) {
    if (auto wishes = Get<WLBQAHelper>(); wishes && wishes->Active()) {
        if (wishes->changeStartDate) UpdateLeaderboardStartDate(wishes->GetQAWeeklyLeaderboardStartDate());
        if (wishes->changePlayerPoints) UpdateLeaderboardPlayerPoints(wishes->GetQAPlayerPoints());
        if (wishes->ShouldResetLastUpdateTime()) ResetLastBalanceTime();
    }
    auto save = SaveController::Instance();
    leaderboardPlayersData = save->Load<std::vector<Rival>>(rivalsKey, false);
    if (leaderboardPlayersData.empty()) GenerateFakeLeaderboardEntries();
    if (CheckForNewWeek(leaderboardData->startedDateTime)) return SettleWeek();
    if (hadAvatars) return;
    for (Rival& rival : leaderboardPlayersData) rival.avatarId = AvatarFor(rival.playerName);
}

void WeeklyLeaderboardController::SettleWeek() {
    DateTime ended = leaderboardData->startedDateTime;
    AdjustRivalsFinalPoints();
    SimulateFakePlayerProgress(ended);
    int rank = GetPlayerCurrentRank();
    if (auto [coins, wood] = GetRewardAmountForRank(rank); coins >= 1) {
        endOfWeekAchievedReward.Add(rank, coins, wood);
        Store(rewardKey, endOfWeekAchievedReward);
    }
    if (weeklyHistoryData.RecordCompletedWeek({GetWeekNumber(ended), rank, GetPlayerPoints()}))
        Store(historyKey, weeklyHistoryData.ToSave());
    BeginWeek(GetNewWeekStartedDate(ended));
}

void WeeklyLeaderboardController::SaveWeek() const { Store(weekKey, *leaderboardData); }

// The rivals.

void WeeklyLeaderboardController::GenerateFakeLeaderboardEntries() {
    RandomSource& chance = Random::Shared();
    int most = chance.Next(int(highestScoreBound.x), int(highestScoreBound.y));
    int least = chance.Next(int(lowestScoreBound.x), int(lowestScoreBound.y));
    leaderboardPlayersData.clear();
    const auto isTaken = [&](const std::string& name) {
        return std::ranges::find(leaderboardPlayersData, name, &Rival::playerName) != leaderboardPlayersData.end();
    };
    for (int i = 0; i < numberOfOtherPlayers; ++i) {
        Rival rival;
        auto names = LeaderboardController::Instance();
        // A short list of names must not keep the game from starting: then some get a number.
        for (int tries = 0; rival.playerName.empty() || isTaken(rival.playerName); ++tries) {
            rival.playerName = names ? names->GetRandomUsername() : "Player";
            if (tries > 1000) rival.playerName += " " + std::to_string(i + 1);
        }
        rival.avatarId = AvatarFor(rival.playerName);
        rival.finalPoints = chance.Next(least, most);
        rival.progressCurve = WeeklyLeaderboardUtils::GenerateHumanLikeCurve(chance, 0, 0.3f, 6);
        leaderboardPlayersData.push_back(std::move(rival));
    }
}

// Who has not chosen a name has not chosen a picture either.
std::string WeeklyLeaderboardController::AvatarFor(const std::string& name) {
    auto pictures = ProfileInfoController::Instance();
    if (!pictures) return "";
    return name.starts_with("Player") ? pictures->GetProfileIconData(0).id : pictures->GetRandomProfileIconData().id;
}

void WeeklyLeaderboardController::SimulateFakePlayerProgress(DateTime weekStartDateTime) {
    float time = GetNormalizedLeaderboardTime(weekStartDateTime);
    DateTime now = NetworkDateTime::Now();
    for (Rival& rival : leaderboardPlayersData) {
        if (rival.lastUpdated < weekStartDateTime) rival.points = 0;  // the cloud's copy may be that of the last race
        int target = rival.GetTargetPoints(time);
        if (target > rival.points) {
            rival.points = target;
            DateTime stamp = std::max(now - TimeSpan::FromSeconds(NumberOf(rival.playerName) % 60), weekStartDateTime);
            rival.lastUpdated = stamp > rival.lastUpdated ? stamp : rival.lastUpdated + TimeSpan::FromSeconds(1);
        } else if (time >= 0.999f) {
            rival.points = target;
        }
    }
    SortLeaderboardPlayersData();
}

void WeeklyLeaderboardController::AdjustRivalsFinalPoints() {
    constexpr float firstHours = 0.05f, lastHours = 0.95f;
    float time = GetNormalizedLeaderboardTime(leaderboardData->startedDateTime);
    if (time < firstHours) return;
    auto save = SaveController::Instance();
    DateTime now = NetworkDateTime::Now();
    if (time < lastHours && save->Exists(balanceKey) &&
        (now - save->Load<DateTime>(balanceKey, false)).TotalMinutes() < 10)
        return;
    if (leaderboardPlayersData.empty()) return;

    // The points that the player would have at the end by going on like this.
    float pace = float(leaderboardData->playerPoints) / std::max(time, firstHours);
    if (pace >= float(adjustingBound)) {
        HoldBack(pace);
    } else {
        for (Rival& rival : leaderboardPlayersData) {
            rival.adjustedFinalPoints = 0;
            rival.curveMultiplier = 1;
        }
    }
    Store(balanceKey, now);
}

// Nobody ends above nine tenths of the player's pace, and the first ten spread out below it.
void WeeklyLeaderboardController::HoldBack(float pace) {
    int cap = std::max(int(std::floor(pace * 0.9f)), 0);
    for (Rival& rival : leaderboardPlayersData)
        if (FinalPointsOf(rival) > cap) Adjust(rival, cap - int(NumberOf(rival.playerName) % 3));

    std::vector<Rival*> leaders;
    for (Rival& rival : leaderboardPlayersData) leaders.push_back(&rival);
    std::ranges::stable_sort(leaders, std::greater(), [](Rival* rival) { return FinalPointsOf(*rival); });
    int count = std::min(int(leaders.size()), 10), low = std::max(cap - 10, 0);
    float step = float(cap - low) / float(std::max(count - 1, 1));
    for (int i = 0; i < count; ++i)
        Adjust(*leaders[size_t(i)], std::clamp(RoundToInt(step * float(count - 1 - i) + float(low)), 0, cap));
}

// The ranks.

void WeeklyLeaderboardController::IncreasePlayerPoints() { UpdateLeaderboardPlayerPoints(GetPlayerPoints() + 1); }

void WeeklyLeaderboardController::UpdateLeaderboardPlayerPoints(int newPoints) {
    if (!leaderboardData) return;
    leaderboardData->playerPoints = newPoints;
    leaderboardData->pointsLastUpdated = NetworkDateTime::Now();
    SaveWeek();
}

int WeeklyLeaderboardController::GetPlayerRank(int playersPoints) const {
    DateTime since = leaderboardData ? leaderboardData->pointsLastUpdated : NetworkDateTime::Now();
    return 1 + int(std::ranges::count_if(leaderboardPlayersData, [&](const Rival& rival) {
               return rival.points != playersPoints ? rival.points > playersPoints : rival.lastUpdated < since;
           }));
}

bool WeeklyLeaderboardController::CheckForChangeInRanks() const {
    return GetPlayerRank(GetPlayerPoints() - 1) != GetPlayerCurrentRank();
}

bool WeeklyLeaderboardController::ComparePlayerRankWithFake(int playerPoints, int fakePlayerPoints,
                                                            DateTime fakePlayerPointsLastUpdated) const {
    if (playerPoints != fakePlayerPoints) return fakePlayerPoints < playerPoints;
    return leaderboardData && leaderboardData->pointsLastUpdated <= fakePlayerPointsLastUpdated;
}

void WeeklyLeaderboardController::SortLeaderboardPlayersData() {
    std::ranges::stable_sort(leaderboardPlayersData, StandsAbove);
}

std::vector<Rival>& WeeklyLeaderboardController::GetWeeklyLeaderboardPlayersDataSorted() {
    SortLeaderboardPlayersData();
    return leaderboardPlayersData;
}

std::pair<int, int> WeeklyLeaderboardController::GetRewardAmountForRank(int playerRank) const {
    std::pair<int, int> sum;
    for (const EndOfWeekReward& reward : endOfWeekRewards) {
        if (reward.minimalRank < playerRank) continue;
        sum.first += reward.coinsAmount;
        sum.second += reward.woodAmount;
    }
    return sum;
}

void WeeklyLeaderboardController::ResetEndOfWeekAchievedReward() {
    endOfWeekAchievedReward = {};
    if (auto save = SaveController::Instance()) save->Delete(rewardKey);
}

// The weeks.

DateTime WeeklyLeaderboardController::GetStartedDateTime() const {
    return leaderboardData ? leaderboardData->startedDateTime : NetworkDateTime::Now();
}

float WeeklyLeaderboardController::GetNormalizedLeaderboardTime(DateTime startedDateTime) {
    return Clamp01(float((NetworkDateTime::Now() - startedDateTime).TotalMinutes() / week.TotalMinutes()));
}

bool WeeklyLeaderboardController::CheckForNewWeek(DateTime savedStartedDate) {
    return NetworkDateTime::Now() >= savedStartedDate + week;
}

DateTime WeeklyLeaderboardController::GetNewWeekStartedDate(DateTime savedStartedDate) {
    int64_t weeks = std::max<int64_t>((NetworkDateTime::Now() - savedStartedDate).Ticks() / week.Ticks(), 0);
    return savedStartedDate + TimeSpan(weeks * week.Ticks());
}

int WeeklyLeaderboardController::GetWeekNumber(DateTime startedDateTime) {
    const DateTime zeroth(2026, 1, 26), first(2026, 2, 2);
    if (startedDateTime < zeroth) return -1;
    return startedDateTime < first ? 0 : (startedDateTime - first).Days() / 7 + 1;
}

std::string WeeklyLeaderboardController::GetTimeLeftInWeek() const {
    return FormatNumber::TimeLeft(GetStartedDateTime() + week - NetworkDateTime::Now(), "dd hh");
}

void WeeklyLeaderboardController::UpdateLeaderboardStartDate(DateTime newDateTime) {
    if (!leaderboardData) return;
    leaderboardData->startedDateTime = newDateTime;
    SaveWeek();
}

void WeeklyLeaderboardController::ResetLastBalanceTime() {
    Store(balanceKey, NetworkDateTime::Now() - TimeSpan::FromMinutes(20));
}

// The panels after a battle.

void WeeklyLeaderboardController::OpenAnimatedLeaderboardPanel() {
    auto panels = PanelController::Instance();
    auto panel = PanelController::Find<AnimatedWeeklyLeaderboardPanel>();
    if (!panel) return;
    panel->OnDemandInit();
    panels->OpenSinglePanel(panel);
}

void WeeklyLeaderboardController::OpenEndOfWeekRewardPanel() {
    auto panels = PanelController::Instance();
    auto panel = PanelController::Find<EndOfWeekRewardPanel>();
    if (!panel) return;
    panel->OnDemandInit();
    panels->OpenSinglePanel(panel);
}
