/*
 * Answers for host features where no host provides them. Most calls leave a line in the log and
 * change nothing else. The message subscriptions are the exception: SubscribeMessage and
 * IsMessageSubscribed share one set of ids, so what was asked for earlier can be looked up later.
 */
#include "sdk/host_features.h"

#include <algorithm>

#include "engine/base/format.h"
#include "engine/base/log.h"

namespace Mistvale::Impl {

void HostFeatures::NavigateToSideBar() { Log::Info("[MV] Navigate to sidebar."); }
void HostFeatures::AddToDesktop() { Log::Info("[MV] AddToDesktop: doing nothing"); }
void HostFeatures::AddToFavorite() { Log::Info("[MV] AddToFavorite: doing nothing."); }

// Success is reported inside the call, so the handler runs before this returns. The failure
// handler is never used.
void HostFeatures::FollowOfficialAccount(Handler onSuccess, Handler) {
    Log::Info("[MV] FollowOfficialAccount: doing nothing");
    if (onSuccess) onSuccess();
}

void HostFeatures::ShowGameClubButton(int, int, int, int) { Log::Info("[MV] ShowGameClubButton: doing nothing."); }
void HostFeatures::HideGameClubButton() { Log::Info("[MV] HideGameClubButton: doing nothing."); }

void HostFeatures::NavigateToGameCenter(const std::string& chInfo) {
    Log::Info("[MV] Navigate to game center. chInfo : " + chInfo);
}

// The log puts the name before the score, the reverse of the parameters: 50 and "week" give "week
// 50".
void HostFeatures::SetLeaderboardScore(int score, const std::string& name) {
    Log::Info(Format("[MV] SetLeaderboardScore: {0} {1}", name, score));
}

void HostFeatures::ShowLeaderboard(int x, int y, int width, int height) {
    Log::Info(Format("[MV] ShowLeaderboard: x : {0} y : {1} width : {2} height : {3}", x, y, width, height));
}

void HostFeatures::HideLeaderboard() { Log::Info("[MV] HideLeaderboard"); }

void HostFeatures::StartRecording() { Log::Info("[MV] StartRecording: doing nothing."); }
void HostFeatures::StopRecording() { Log::Info("[MV] StopRecording: doing nothing."); }
// Neither handler is called, so nothing that has to happen in any case may hang on them. The same
// holds for CheckSession.
void HostFeatures::ShareRecording(Handler, Handler) { Log::Info("[MV] ShareRecording: doing nothing."); }

void HostFeatures::CheckSession(Handler, Handler) { Log::Info("[MV] CheckSession."); }
void HostFeatures::ReportGameAction(const std::string& actionCode) {
    Log::Info("[MV] ReportGameAction actionCode : " + actionCode);
}
// All three values are dropped here, so a card that Feed puts is not kept.
void HostFeatures::StoreFeedData(int, const std::string&, const std::string&) { Log::Info("[MV] StoreFeedData."); }
void HostFeatures::ShowKeyboard() { Log::Info("[MV] ShowKeyboard."); }
void HostFeatures::HideKeyboard() { Log::Info("[MV] HideKeyboard."); }
// The handler is dropped as well: no typed text comes back this way.
void HostFeatures::OnKeyboardComplete(std::function<void(const std::string&)>) {
    Log::Info("[MV] OnKeyboardComplete.");
}
void HostFeatures::PullBack(float delaySeconds) {
    Log::Info(Format("[MV] PullBack {0:F2} doing nothing.", delaySeconds));
}

bool HostFeatures::SubscribeMessage(const std::vector<std::string>& templateIds, bool) {
    // Ids add up over the calls, and a repeated one is kept once.
    subscribedMessages.insert(templateIds.begin(), templateIds.end());
    // The answer is yes whatever was asked for, even for an empty list.
    return true;
}

// One known id is enough: after subscribing to "a", asking for "a" and "b" gives true. An empty
// list gives false.
bool HostFeatures::IsMessageSubscribed(const std::vector<std::string>& templateIds) const {
    return std::ranges::any_of(templateIds, [this](const auto& id) { return subscribedMessages.contains(id); });
}

}  // namespace Mistvale::Impl
