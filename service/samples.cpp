#include "service/samples.h"

#include "engine/codec/hash.h"
#include "engine/data/json.h"
#include "engine/data/paths.h"
#include "service/whole_body.h"

namespace {

void GiveSound(const httplib::Request&, httplib::Response& reply) {
    if (auto sound = ReadFile(Paths::Built() / "sound/effects/achievement.wav"))
        reply.set_content(*sound, "audio/wav");
    else
        reply.status = 404;
}

// The order says again for whom it is, and for what.
void PrepareOrder(const httplib::Request& request, httplib::Response& reply) {
    Json::Object order = Json::Parse(request.body).As<Json::Object>();
    order.emplace_back("id", NewGuid());
    reply.set_content(Json(Json::Object{{"errCode", 0}, {"errMsg", ""}, {"data", order}}).Text(), "application/json");
}

}  // namespace

void RouteSamples(httplib::Server& server) {
    server.Get("/test/audioclip", GiveSound);
    server.Post("/wx/payment/order", WithWholeBody(PrepareOrder));
}
