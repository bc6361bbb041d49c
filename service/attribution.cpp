#include "service/attribution.h"

#include "service/event_log.h"
#include "service/whole_body.h"

void RouteAttribution(httplib::Server& server, EventLog& events) {
    auto keep = [&events](const httplib::Request& request, httplib::Response& reply) {
        events.Keep(Json::Object{{"event", request.path}, {"data", request.body}});
        reply.set_content(R"({"errCode":0,"errMsg":""})", "application/json");
    };
    for (const char* path : {"/attribution/api/v1/tencent/register", "/api/douyin/trackActive"})
        server.Post(path, WithWholeBody(keep));
}
