#include "home/retention/leaderboard/global_leaderboard_cell_view.h"

#include <cmath>

#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "player/career/profile_icon.h"
#include "player/career/profile_info_controller.h"
#include "ui/format_number.h"
#include "ui/kit/background.h"
#include "ui/kit/background_style.h"

void GlobalLeaderboardCellView::SetData(const GlobalLeaderboardEntry& entry) {
    _data = entry;
    rankField->SetText(RankText());
    rankField->SetColor(RankColor());
    playerNameField->SetText(entry.DisplayName);
    trophiesField->SetText(FormatNumber::Format(entry.Trophies));
    if (auto faces = ProfileInfoController::Instance())
        profileIcon->SetData(entry.IsCurrentPlayer    ? faces->GetEquippedIconData()
                             : entry.AvatarId.empty() ? faces->GetRandomProfileIconData()
                                                      : faces->GetProfileIconData(entry.AvatarId));
    UpdateBackground();
}

std::string GlobalLeaderboardCellView::RankText() const {
    if (_data.Rank <= 0) return "-";
    const float share = _data.GetTopPercentage();
    if (_data.Rank <= maxRankToShowNumeric || share <= 0 || share > 100) return std::to_string(_data.Rank);
    return Format(Quillon::Distribution::Localization::GetTranslation("wlb_animated_reward_title"),
                  share < 1 ? FormatNumber::Decimal(share, "F1") + "%" : Format("{0}%", int(std::ceil(share))));
}

Color GlobalLeaderboardCellView::RankColor() const {
    switch (_data.Rank) {
        case 1:
            return rank1Color;
        case 2:
            return rank2Color;
        case 3:
            return rank3Color;
        default:
            return normalRankColor;
    }
}

void GlobalLeaderboardCellView::UpdateBackground() {
    if (!background) return;
    const Tessaro::BackgroundStyle* const best[] = {rank1Style, rank2Style, rank3Style};
    const Tessaro::BackgroundStyle* style = normalStyle;
    if (_data.Rank >= 1 && _data.Rank <= 3 && best[_data.Rank - 1]) style = best[_data.Rank - 1];
    if (_data.IsCurrentPlayer && playerStyle) style = playerStyle;
    if (style) background->SetStyle(*style);
}
