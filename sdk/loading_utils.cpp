#include "sdk/loading_utils.h"

#include "engine/base/class_state.h"
#include "engine/math/numbers.h"
#include "sdk/coroutine_runner.h"

namespace Mistvale {
namespace {

constexpr float creepingSeconds = 10, finishingSeconds = 0.5f;

struct State {
    float progress = 0;
    RoutineHandle running;
};
ClassState<State> state;

void Tell(const LoadingUtils::OnProgress& onProgress, float progress) {
    state->progress = progress;
    if (onProgress) onProgress(progress);
}

Routine Phase(float from, float to, float seconds, LoadingUtils::OnProgress onProgress) {
    for (float elapsed = 0; elapsed < seconds;) {
        elapsed += Time::Delta();
        Tell(onProgress, Lerp(from, to, elapsed / seconds));
        co_await NextFrame();
    }
    Tell(onProgress, to);
}

Routine AllPhases(LoadingUtils::Phases phases, LoadingUtils::OnProgress onProgress) {
    co_await Phase(0, phases.firstEndProgress, phases.firstProgressDuration, onProgress);
    co_await Phase(phases.firstEndProgress, phases.secondEndProgress, phases.secondProgressDuration, onProgress);
    co_await Phase(phases.secondEndProgress, phases.thirdEndProgress, phases.thirdProgressDuration, onProgress);
    co_await Phase(phases.thirdEndProgress, 1, creepingSeconds, onProgress);
}

void Run(Routine routine) {
    state->running.Stop();
    state->running = CoroutineRunner::StartCoroutine(std::move(routine));
}

}  // namespace

void LoadingUtils::StartLoading(OnProgress onProgress, Phases phases) {
    state->progress = 0;
    Run(AllPhases(phases, std::move(onProgress)));
}

void LoadingUtils::FinishLoading(OnProgress onProgress) {
    Run(Phase(state->progress, 1, finishingSeconds, std::move(onProgress)));
}

float LoadingUtils::GetCurrentProgress() { return state->progress; }

}  // namespace Mistvale
