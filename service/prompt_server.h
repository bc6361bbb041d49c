#pragma once
#include <httplib.h>

// Hears each connection out for a few seconds in all, not from one byte to the next: some that
// trickle would keep its threads busy for ever, and the game would get no answer.
class PromptServer : public httplib::Server {
    bool process_and_close_socket(socket_t socket) override;
    bool Answer(auto& connection);
};
