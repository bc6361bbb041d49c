#pragma once
#include <httplib.h>

// Answers a request once its body is here, and refuses one that is larger than anything the game
// sends, however it is packed or cut into pieces:
//
//     server.Post("/test", WithWholeBody(repeat));
httplib::Server::HandlerWithContentReader WithWholeBody(httplib::Server::Handler answer);
