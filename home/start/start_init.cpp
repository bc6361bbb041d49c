#include "home/start/start_init.h"

#include "engine/base/format.h"
#include "engine/math/numbers.h"
#include "engine/object/scene.h"

Routine StartInit::Load() {
    const auto loading = Scene::Load(sceneToLoad);
    loading->isActivationAllowed = false;
    while (!loading->isDone) {
        const float progress = Clamp01(loading->progress / 0.9f);
        progressBar->SetQuietly(progress);
        progressText->SetText(Format("{0:F0}%", progress * 100));
        if (progress < 1) {
            co_await NextFrame();
        } else {
            co_await Seconds(1);  // a full bar wants to be seen
            loading->isActivationAllowed = true;
            co_await NextFrame();
        }
    }
}
