#include "sdk/analytics/remote_message_queue.h"

#include <set>

#include "engine/base/class_state.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/data/preferences.h"

namespace Mistvale {
namespace {

ClassState<std::set<std::string>> idsInUse;
constexpr float pauseAfterDelivery = 0.2f, pauseAfterFailure = 1;

}  // namespace

void RemoteMessageQueue::Open(std::string newId, Sender newSender) {
    if (!idsInUse->insert(newId).second)
        throw std::logic_error("[RemoteMessageQueue] Id '" + newId + "' is already in use!");
    id = std::move(newId);
    send = std::move(newSender);
    if (!isPersisted) return;
    startIdx = Preferences::Device().GetInt(Key("StartIdx"));
    idx = Preferences::Device().GetInt(Key("Idx"));
    // Nothing would ever be sent again from places that make no sense.
    const bool isSound = startIdx >= 0 && startIdx < idx && idx - startIdx <= MaxStored;
    if (!isSound) startIdx = idx = 0;
}

void RemoteMessageQueue::Enqueue(const std::string& message, int level) {
    if (level < minLevel) {
        if (isDebugging) Log::Info(Format("{0} Message ignored: ({1}/{2}) {3}", id, level, minLevel, message));
        return;
    }
    if (Waiting() >= MaxStored) DropFirst();
    if (isPersisted)
        Preferences::Device().SetString(Key(std::to_string(idx)), message);
    else
        messages[idx] = message;
    ++idx;
    KeepPlaces();
    if (shouldSend) SendToServer();
}

std::string RemoteMessageQueue::Read(int place) const {
    return isPersisted ? Preferences::Device().GetString(Key(std::to_string(place))) : messages.at(place);
}

void RemoteMessageQueue::StartSending() {
    Log::Info("[RemoteMessageQueue] StartSending");
    shouldSend = true;
    SendToServer();
}

Task<> RemoteMessageQueue::SendToServer() {
    if (isSendingToServer) co_return;
    isSendingToServer = true;
    while (Waiting() > 0 && errCount <= MaxAllowedErrorCount) {
        const int sent = startIdx;
        const std::string message = Read(sent);
        const bool isDone = message.empty() || co_await Deliver(message);
        // It may have made room for others meanwhile.
        if (isDone && startIdx == sent) DropFirst();
        co_await Seconds(isDone ? pauseAfterDelivery : pauseAfterFailure);
    }
    isSendingToServer = false;
}

// Whether the message need not be sent again.
Task<bool> RemoteMessageQueue::Deliver(std::string message) {
    if (isDebugging) Log::Info(id + " Send to server: " + message);
    if (co_await send(message)) {
        errCount = 0;
        co_return true;
    }
    ++errCount;
    if (!isPersisted) co_return false;
    Preferences& device = Preferences::Device();
    const int tries = device.GetInt(Key("Tries")) + 1;
    device.SetInt(Key("Tries"), tries);
    co_return tries >= MaxTries;
}

void RemoteMessageQueue::DropFirst() {
    const int first = startIdx++;
    if (Waiting() == 0) startIdx = idx = 0;
    messages.erase(first);
    if (!isPersisted) return;  // what earlier starts have kept waits for a later one
    Preferences::Device().Delete(Key(std::to_string(first)));
    Preferences::Device().Delete(Key("Tries"));
    KeepPlaces();
}

void RemoteMessageQueue::KeepPlaces() {
    if (!isPersisted) return;
    Preferences::Device().SetInt(Key("StartIdx"), startIdx);
    Preferences::Device().SetInt(Key("Idx"), idx);
}

}  // namespace Mistvale
