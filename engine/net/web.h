#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/object/task.h"

// One question to a server on the web.
struct WebRequest {
    std::string method = "GET";
    std::string url;
    std::vector<std::pair<std::string, std::string>> headers;
    std::string body;
    int timeoutSeconds = -1;  // for the whole exchange; -1 sets no limit
};

struct WebReply {
    long status = 0;    // 0 when no reply came
    std::string error;  // what went wrong on the way; empty if a whole reply came, whatever its status
    std::map<std::string, std::string, std::less<>> headers;  // names in lower case
    std::string body;

    std::string Header(std::string_view lowerCaseName) const;
};

// The transport below everything that talks to the web. It runs on the main thread and
// never blocks: every frame takes up what has come in. A server that cannot be reached, or
// falls silent, ends a request even without a time limit of its own.
namespace Web {

Task<WebReply> Send(WebRequest request);

// Goes on with the running requests alone, for at most this long: so that the last upload
// still leaves when the game is closed.
void Finish(double seconds);

// Makes letters that have a meaning in an address harmless in a part of it.
std::string Escape(std::string_view text);

}  // namespace Web
