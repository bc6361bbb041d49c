#include "devtools/preview_filmer.h"

#include "engine/base/log.h"
#include "engine/draw/camera.h"
#include "engine/net/web.h"
#include "engine/video/film_maker.h"
#include "home/progression/cards/unit_preview_panel.h"
#include "home/progression/cards/unit_preview_stage.h"
#include "player/catalogue/units_holder.h"
#include "ui/panel_controller.h"
#include "ui/video_controller.h"

namespace {

constexpr int width = 1120, height = 560;
constexpr double betweenPictures = 1 / 30.;

}  // namespace

Task<> PreviewFilmer::FilmAll() {
    if (isBusy) co_return;
    isBusy = true;
    const auto units = UnitsHolder::Instance()->units;
    int count = 0;
    for (const auto& unit : units) count += co_await Film(unit);
    Log::Info("Films of " + std::to_string(count) + " of " + std::to_string(units.size()) + " units are ready.");
    isBusy = false;
}

Task<bool> PreviewFilmer::Film(Ref<UnitData> unit) {
    const auto stage = PanelController::Find<UnitPreviewPanel>()->Stage();
    FilmMaker maker(width, height);
    stage->Play(unit);
    const double begin = Time::Now();
    double next = begin;
    while (!stage->HasShownAll()) {
        co_await EndOfFrame();
        if (Time::Now() < next) continue;
        maker.Add(stage->camera->target->Capture(), Time::Now() - begin);
        next = Time::Now() + betweenPictures;
    }
    stage->Stop();
    const WebRequest request{
        .method = "PUT", .url = VideoController::Instance->AddressOf(unit->cardID), .body = maker.Finish()};
    const WebReply reply = co_await Web::Send(request);
    if (reply.status != 200) Log::Warning("The service doesn't take the film of " + unit->cardID + ": " + reply.error);
    co_return reply.status == 200;
}
