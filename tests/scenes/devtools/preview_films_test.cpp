// Films of what units can do: made by a developer, kept by the service, seen by the players.
#include <thread>

#include "devtools/preview_filmer.h"
#include "engine/data/paths.h"
#include "engine/ui/image_view.h"
#include "home/progression/cards/unit_preview_panel.h"
#include "home/progression/cards/unit_preview_stage.h"
#include "player/catalogue/units_holder.h"
#include "service/stand_in.h"
#include "tests/scenes/devtools/developer_game.h"
#include "ui/panel_controller.h"
#include "ui/video_controller.h"

namespace {

class PreviewFilms : public DeveloperGame {
protected:
    PreviewFilms() {
        films->VideoURL = "http://127.0.0.1:" + std::to_string(service.Start()) + "/storage/Ravelok/Video/";
    }
    template <class Condition>
    static bool WaitFor(Condition condition) {
        return RunningGame::PlayUntil(60, [&] {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            return condition();
        });
    }
    bool IsFilmSeen() const { return films->targetRawImage->IsActiveAndEnabled(); }
    static bool IsStageSeen() { return PanelController::Find<UnitPreviewPanel>()->Stage()->IsActiveAndEnabled(); }

    StandIn service{Paths::UserData() / "service"};
    Ref<VideoController> films = VideoController::Instance;
};

TEST_F(PreviewFilms, TakeThePlaceOfTheStage) {
    Application::isDrawing = true;
    const Task<bool> filmed =
        SceneObject::Find<PreviewFilmer>()->Film(UnitsHolder::Instance()->GetUnitDataById("Pyro"));
    ASSERT_TRUE(WaitFor([&] { return filmed.IsDone(); }));
    Application::isDrawing = false;

    UnitPreviewPanel::Preview("Pyro");
    EXPECT_TRUE(IsStageSeen()) << "until the film is here";
    ASSERT_TRUE(WaitFor([&] { return IsFilmSeen(); }));
    EXPECT_FALSE(IsStageSeen());
    RunningGame::PlayFor(0.5);
    KeepShot("preview_film");
    RunningGame::PlayFor(1.2);
    KeepShot("preview_film_hit");

    UnitPreviewPanel::Preview("Spike");
    ASSERT_TRUE(WaitFor([&] { return service.Count("GET", "Spike") == 1; }));
    RunningGame::PlayFor(0.3);
    EXPECT_FALSE(IsFilmSeen());
    EXPECT_TRUE(IsStageSeen()) << "which stands in for a film that nobody has made";

    films->PlayNetworkVideo("");
    EXPECT_TRUE(IsStageSeen());
    films->PlayNetworkVideo("Pyro");
    PanelController::Find<UnitPreviewPanel>()->ForceClose();
    RunningGame::PlayFor(0.5);
    EXPECT_FALSE(IsFilmSeen()) << "nobody waits for it any more";
}

}  // namespace
