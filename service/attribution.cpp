#include "service/attribution.h"

#include <httplib.h>

#include "service/event_log.h"

void RouteAttribution(httplib::Server& server, EventLog& events) {
    for (const char* path : {"/attribution/api/v1/tencent/register", "/api/douyin/trackActive"})
        server.Post(path, [&events](const httplib::Request& request, httplib::Response& reply) {
            events.Keep(Json::Object{{"event", request.path}, {"data", request.body}});
            reply.set_content(R"({"errCode":0,"errMsg":""})", "application/json");
        });
}
