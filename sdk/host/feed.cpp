/*
 * Moves the card by way of the host's answers. Renew asks for the status: a yes leads to PutCard,
 * a no to Subscribe, which puts the card once the player has agreed.
 */
#include "sdk/host/feed.h"

#include "engine/base/device_clock.h"

namespace Mistvale {
namespace {

constexpr int scene = int(FeedChannelSceneEnum::ImportantEvent);
constexpr const char* content = "castles-daily";

}  // namespace

void Feed::Subscribe(Impl::AbstractImplementation& host) {
    // Holds the host by reference, so the host must still exist when the answer comes.
    const auto answer = [&host](bool isSubscribed) {
        if (isSubscribed) PutCard(host);
    };
    host.RequestFeedSubscribe(scene, content, answer, nullptr);
}

void Feed::Renew(Impl::AbstractImplementation& host) {
    const auto answer = [&host](bool isSubscribed) { isSubscribed ? PutCard(host) : Subscribe(host); };
    host.CheckFeedSubscribeStatus(scene, answer, nullptr);
}

// Developers see it at once: theirs has been due since yesterday.
void Feed::PutCard(Impl::AbstractImplementation& host) {
    const DateTime today = DeviceClock::Now().Date();
    // Counted from midnight: on 5 May at any hour, 36 hours lead to 6 May, 12:00.
    const DateTime due =
        host.Env == RuntimeEnv::Develop ? today - TimeSpan::FromDays(1) : today + TimeSpan::FromHours(36);
    // Widened to 64 bits before the multiplication, whose product would not fit into 32.
    host.StoreFeedData(scene, content, std::to_string(int64_t(DeviceClock::ToUtc(due).ToUnix()) * 1000));
}

}  // namespace Mistvale
