#include "home/retention/profile/profile_info_panel.h"

#include <algorithm>
#include <cmath>

#include "core/localization/words.h"
#include "engine/base/format.h"
#include "engine/motion/transform_tweens.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "engine/ui/scroll_view.h"
#include "home/progression/menu_panel.h"
#include "home/retention/leaderboard/weekly_leaderboard_controller.h"
#include "home/retention/leaderboard/weekly_result_item.h"
#include "home/retention/profile/icon_selection_panel.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/arenas/rank_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "player/career/profile_icon.h"
#include "player/career/profile_info_controller.h"
#include "player/catalogue/units_holder.h"
#include "sdk/mv.h"
#include "ui/format_number.h"
#include "ui/panel_controller.h"

using Mistvale::MV;

namespace {

std::string WinRate(int wins, int losses) {
    const float rate = wins + losses ? float(wins) / float(wins + losses) * 100 : 0;
    return FormatNumber::Decimal(rate, rate == std::floor(rate) ? "F0" : "F1") + "%";
}

// So that one can read it out.
std::string InTwoLines(std::string id) {
    const size_t middle = id.find('-', id.size() / 2);
    return middle == std::string::npos ? id : id.insert(middle + 1, "\n");
}

std::string PlayTime(int seconds) {
    const int minutes = seconds / 60;
    if (minutes < 60) return Format("{0}{1}", minutes, Words("clock_minutes"));
    return Format("{0}{1} {2:D2}{3}", minutes / 60, Words("clock_hours"), minutes % 60, Words("clock_minutes"));
}

}  // namespace

void ProfileInfoPanel::Open(float animTime, bool animateFade) {
    ResetHistoryDropdownMenu();
    Panel::Open(animTime, animateFade);
    PrepareHistoryEntries();
    UpdateProfileIcon();
    ProfileInfoController::Instance()->OnProfileIconChanged.Add(this, &ProfileInfoPanel::UpdateProfileIcon);
    GameController::Instance()->OnNameChange.Add(this, &ProfileInfoPanel::UpdatePlayerName);
    UpdatePlayerName(GameController::Instance()->GetPlayerName());
    UpdateProfileInfo();
    UpdatePlayerStats();
    UpdateWeeklyRankingStats();
    playerIdField->SetText(MV::IsInitialized() ? InTwoLines(MV::Platform().OpenId.Get()) : "");
    copiedCheck->SetActive(false);
}

void ProfileInfoPanel::Close(float animTime, bool animateFade) {
    if (auto profile = ProfileInfoController::Instance())
        profile->OnProfileIconChanged.Remove(this, &ProfileInfoPanel::UpdateProfileIcon);
    if (auto game = GameController::Instance()) {
        game->OnNameChange.Remove(this, &ProfileInfoPanel::UpdatePlayerName);
        if (isOpen) game->SyncAvatarIdToCloud();
    }
    Panel::Close(animTime, animateFade);
    copiedCheck->SetActive(false);
}

void ProfileInfoPanel::CloseUI() {
    GameController::Instance()->PlayClick();
    PanelController::Instance()->SetActivePanels({typeid(MenuPanel)});
}

void ProfileInfoPanel::UpdateProfileIcon() {
    auto profile = ProfileInfoController::Instance();
    profileIcon->SetData(profile->GetEquippedIconData());
    const size_t fresh = profile->GetNewlyUnlockedIcons().size();
    newIconsBadge->SetActive(fresh > 0);
    newIconsField->SetText(std::to_string(fresh));
}

void ProfileInfoPanel::UpdatePlayerName(std::string name) { playerNameField->SetText(name); }

void ProfileInfoPanel::OpenIconSelection() { PanelController::Instance()->OpenSinglePanel<IconSelectionPanel>(); }

void ProfileInfoPanel::CopyToClipboard() {
    if (!MV::IsInitialized()) return;
    const auto copy = [self = Ref<ProfileInfoPanel>(this)] {
        MV::Platform().SetClipboardData(MV::Platform().OpenId.Get());
        if (self) self->copiedCheck->SetActive(true);
    };
    MV::Platform().RequirePrivacyAuthorize(copy, [] {});
}

void ProfileInfoPanel::UpdateProfileInfo() {
    const int trophies = ArenaProgressionController::Instance()->GetCurrentTrophies();
    trophiesField->SetText(FormatNumber::Format(trophies));
    auto ranks = RankController::Instance();
    if (!ranks || ranks->ranks.empty()) return;
    const RankData& rank = ranks->GetRankDataByIndex(ranks->GetRankIndexBasedOnTrophies(trophies));
    rankImage->SetSprite(rank.rankIcon);
    rankNameField->SetText(rank.Title());
}

void ProfileInfoPanel::UpdatePlayerStats() {
    const PlayerStats& stats = GameController::Instance()->GetPlayerStats();
    winsField->SetText(std::to_string(stats.wins));
    lossesField->SetText(std::to_string(stats.loses));
    totalBattlesField->SetText(std::to_string(stats.wins + stats.loses));
    winRateField->SetText(WinRate(stats.wins, stats.loses));
    winStreakField->SetText(std::to_string(std::max(0, stats.winStreak)));
    bestStreakField->SetText(std::to_string(stats.winStreakBest));
    highestTrophiesField->SetText(
        FormatNumber::Format(ArenaProgressionController::Instance()->GetHighestTrophyCount()));
    playtimeField->SetText(PlayTime(stats.playtime));
    ShowBestUnit();
}

void ProfileInfoPanel::ShowBestUnit() {
    CardController::Card best;
    if (auto cards = CardController::Instance())
        for (const auto& card : cards->GetUnlockedCards())
            if (!best || std::pair(card->numTimesMVP, card->mvpPoints) > std::pair(best->numTimesMVP, best->mvpPoints))
                best = card;
    auto unit = best && best->numTimesMVP > 0 ? UnitsHolder::Instance()->GetUnitDataById(best->cardID) : nullptr;
    bestUnitStatGO->SetActive(bool(unit));
    if (!unit) return;
    bestUnitImage->SetSprite(unit->questIcon);
    const std::string awards = best->numTimesMVP > 1
                                   ? Format(Words("profileInfo_battleRecord_mvp_plural"), best->numTimesMVP)
                                   : Words("profileInfo_battleRecord_mvp_singular");
    bestUnitField->SetText(Words(unit->unitName_LOC.c_str()) + " <size=28><color=#FED524>(" + awards + ")");
}

void ProfileInfoPanel::UpdateWeeklyRankingStats() {
    auto week = WeeklyLeaderboardController::Instance();
    if (!week) return;
    currentResultItem->SetData(0, week->GetPlayerCurrentRank(), week->GetPlayerPoints());
    const auto& best = week->GetWeeklyHistoryData().bestWeek;
    resultGO->SetActive(best.has_value());
    noResultGO->SetActive(!best);
    std::string title = Words("profileInfo_weeklyRanking_best");
    if (best) {
        title = Format("{0} ({1})", title, Format(Words("profileInfo_weeklyResult_week"), best->weekNumber));
        bestResultItem->SetData(*best);
    }
    bestStatName->SetText(title);
}

void ProfileInfoPanel::PrepareHistoryEntries() {
    auto week = WeeklyLeaderboardController::Instance();
    if (!week) return;
    const WeeklyHistoryData& history = week->GetWeeklyHistoryData();
    if (weeklyHistory.empty())
        for (int i = 0; i < history.maxWeeks; ++i)
            weeklyHistory.push_back(Instantiate(historyResultPrefab, dropdownGrid)->Get<WeeklyResultItem>());
    numberOfEntriesField->SetText(Format(Words("profileInfo_weeklyRanking_lastWeeks"), history.maxWeeks));
    for (size_t i = 0; i < weeklyHistory.size(); ++i) {
        const bool isKept = i < history.lastWeeks.size();
        weeklyHistory[i]->Object()->SetActive(isKept);
        if (isKept) weeklyHistory[i]->SetData(history.lastWeeks[i]);
    }
    noEntriesYetGO->SetActive(history.lastWeeks.empty());
}

void ProfileInfoPanel::ResetHistoryDropdownMenu() {
    dropdownToggled = false;
    _sizeTween.Kill();
    _arrowTween.Kill();
    if (auto view = dropdownRect->GetInChildren<ScrollView>()) view->SetNormalizedPosition({1, 1});
    dropdownRect->SetSize({dropdownRect->Size().x, 0});
    arrowRect->Place().SetLocalAngle(0);
}

void ProfileInfoPanel::ToggleDropdown() {
    dropdownToggled = !dropdownToggled;
    _sizeTween.Kill();
    _arrowTween.Kill();
    const Vec2 size{dropdownRect->Size().x, dropdownToggled ? expandedHeight : 0};
    _sizeTween = Tweens::To(dropdownRect, &UiRect::Size, &UiRect::SetSize, size, duration).Eased(ease).InRealTime();
    _arrowTween =
        Tweens::Between<float>(arrowRect, arrowRect->Place().LocalAngle(), dropdownToggled ? 180 : 0, duration,
                               [arrow = arrowRect](float angle) { arrow->Place().SetLocalAngle(angle); })
            .Eased(ease)
            .InRealTime();
}
