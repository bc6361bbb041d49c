#pragma once
#include <functional>
#include <map>
#include <string>

#include "engine/object/component.h"
#include "engine/object/task.h"

namespace Mistvale {

// Brings messages to a service, one at a time and in their order. They wait on the device, so
// what was written while nobody answered arrives after a later start of the game:
//
//     queue->Open("[Analytics]", [](std::string message) { return Send(message); });
//     queue->Enqueue(text, level);
//     queue->StartSending();
class RemoteMessageQueue : public Component {
public:
    using Sender = std::function<Task<bool>(std::string message)>;  // whether it has arrived

    static constexpr int MaxAllowedErrorCount = 20;  // in a row; then the queue rests until the next start
    static constexpr int MaxTries = 100;             // of one message, in all starts; then the next has its turn
    static constexpr int MaxStored = 1000;           // the oldest make room

    int minLevel = 0;          // less important messages are dropped
    bool isDebugging = false;  // the log tells what is sent, and what is not
    bool isPersisted = true;   // otherwise what waits is lost with the game; set it before the queue opens

    // Each id belongs to one queue.
    void Open(std::string newId, Sender newSender);
    void Enqueue(const std::string& message, int level);
    void StartSending();

    int Waiting() const { return idx - startIdx; }

private:
    Task<> SendToServer();
    Task<bool> Deliver(std::string message);
    void DropFirst();
    void KeepPlaces();
    std::string Key(const std::string& what) const { return "MQ." + id + "." + what; }
    std::string Read(int place) const;

    std::string id;
    Sender send;
    int startIdx = 0, idx = 0;            // of the oldest message, and of the next one
    std::map<int, std::string> messages;  // that are not kept on the device
    int errCount = 0;
    bool shouldSend = false, isSendingToServer = false;
};

}  // namespace Mistvale
