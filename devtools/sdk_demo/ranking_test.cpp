#include "devtools/sdk_demo/feature_tests.h"
#include "engine/base/format.h"
#include "engine/math/random.h"
#include "engine/ui/ui_rect.h"

namespace Mistvale::Demo {

void RankingTest::CreateTest() {
    auto ranking = TestManager::Instance->CreateTest("Ranking Test")->AddRow("Leaderboard");
    ranking->AddButton("Set Score", [ranking] {
        const int score = Random::Range(1, 1000);
        MV::Platform().SetLeaderboardScore(score, "leaderboard");
        ranking->SetContent(Format("{0} points, in the log", score));
    });
    // The host would draw it over this page.
    ranking->AddButton("Show", [ranking] {
        const auto corners = ranking->GetInParents<Panel>()->layout->Get<UiRect>()->WorldCorners();
        const Vec2 upperLeft = corners[1].XY(), size = (corners[2] - corners[0]).XY();
        MV::Platform().ShowLeaderboard(int(upperLeft.x), int(upperLeft.y), int(size.x), int(size.y));
        ranking->SetContent("No host is here to show one.");
    });
    ranking->AddButton("Hide", [] { MV::Platform().HideLeaderboard(); });
}

}  // namespace Mistvale::Demo
