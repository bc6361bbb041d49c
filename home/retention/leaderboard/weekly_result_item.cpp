#include "home/retention/leaderboard/weekly_result_item.h"

#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "engine/ui/label.h"
#include "home/retention/leaderboard/weekly_history_data.h"

void WeeklyResultItem::SetData(int week, int rank, int points) {
    if (weekField) weekField->SetText(Format(Quillon::Distribution::Localization::GetTranslation("wlb_week"), week));
    rankField->SetText(Format("#{0}", rank));
    pointsField->SetText(std::to_string(points));
}

void WeeklyResultItem::SetData(const WeeklyResult& result) { SetData(result.weekNumber, result.rank, result.points); }
