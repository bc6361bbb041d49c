#pragma once

namespace httplib {
class Server;
}
class EventLog;

// The part of the service that hears which players were brought by advertisements, and which are new. It keeps their
// reports among the events.
void RouteAttribution(httplib::Server& server, EventLog& events);
