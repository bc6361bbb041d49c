#pragma once

namespace httplib {
class Server;
}

// What developers ask for to try out the way here: a sound, and an order that nobody pays.
void RouteSamples(httplib::Server& server);
