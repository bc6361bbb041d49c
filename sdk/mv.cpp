#include "sdk/mv.h"

#include <algorithm>
#include <charconv>
#include <sstream>
#include <stdexcept>

#include "engine/base/class_state.h"
#include "sdk/analytics/analytics.h"
#include "sdk/debugging_features.h"
#include "sdk/desktop_implementation.h"
#include "sdk/lasting_id.h"

namespace Mistvale {
namespace {

struct State {
    std::shared_ptr<Impl::AbstractImplementation> platform;
    std::vector<Impl::Handler> onInitialize;
    std::string userId;
    bool isInProgress = false;
};
ClassState<State> state;

// However the start ends, the next one may begin.
struct Progress {
    Progress() { state->isInProgress = true; }
    ~Progress() { state->isInProgress = false; }
};

std::vector<std::string> Parts(const std::string& version) {
    std::vector<std::string> parts;
    std::istringstream text(version);
    for (std::string part; std::getline(text, part, '.');) parts.push_back(part);
    return parts;
}

std::optional<int> Number(const std::string& text) {
    int number = 0;
    auto read = std::from_chars(text.data(), text.data() + text.size(), number);
    return read.ec == std::errc() && read.ptr == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

}  // namespace

Task<> MV::Init() {
    if (IsInitialized() || state->isInProgress) co_return;
    Progress progress;
    DebuggingFeatures::Run();
    state->userId = LastingId("MV.UserId");
    state->platform = std::make_shared<Impl::DesktopImplementation>();
    co_await state->platform->Init();
    for (const Impl::Handler& handler : std::exchange(state->onInitialize, {})) handler();
}

bool MV::IsInitialized() { return state->platform && state->platform->IsInitialized; }

void MV::OnInitialize(Impl::Handler handler) {
    if (IsInitialized())
        handler();
    else
        state->onInitialize.push_back(std::move(handler));
}

Impl::AbstractImplementation& MV::Platform() {
    if (!state->platform) throw std::logic_error("The SDK has not been started");
    return *state->platform;
}

void MV::Share(const std::string& title, const std::string& label, Impl::Handler onSuccess, Impl::Handler onFail) {
    Analytics::LogShareRequest(label);
    const auto onShared = [=] {
        Analytics::LogShareComplete(label);
        if (onSuccess) onSuccess();
    };
    Platform().Share("", title, "", "", "", onShared, onFail);
}

std::string MV::UserId() { return state->userId; }

int MV::CompareVersion(const std::string& a, const std::string& b) {
    auto left = Parts(a), right = Parts(b);
    size_t count = std::max(left.size(), right.size());
    left.insert(left.begin(), count - left.size(), "0");
    right.insert(right.begin(), count - right.size(), "0");
    for (size_t i = 0; i < count; ++i) {
        auto l = Number(left[i]), r = Number(right[i]);
        if (l && r && *l != *r) return *l > *r ? 1 : -1;
    }
    return 0;
}

}  // namespace Mistvale
