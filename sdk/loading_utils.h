#pragma once
#include <functional>

#include "engine/object/routine.h"

namespace Mistvale {

// Fills a bar whose real progress nobody knows: fast at first, then ever slower, and at once
// when the work is done.
class LoadingUtils {
public:
    using OnProgress = std::function<void(float share)>;

    // How far each phase goes, and in how many seconds. A last one creeps to the end.
    struct Phases {
        float firstEndProgress = 0.6f, secondEndProgress = 0.8f, thirdEndProgress = 0.95f;
        float firstProgressDuration = 3, secondProgressDuration = 4, thirdProgressDuration = 8;
    };

    static void StartLoading(OnProgress onProgress) { StartLoading(std::move(onProgress), Phases()); }
    static void StartLoading(OnProgress onProgress, Phases phases);
    // Half a second for the rest of the way, however long it is.
    static void FinishLoading(OnProgress onProgress);
    static float GetCurrentProgress();
};

}  // namespace Mistvale
