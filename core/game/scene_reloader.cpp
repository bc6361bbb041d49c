#include "core/game/scene_reloader.h"

#include "core/game/loading_screen.h"

void SceneReloader::RestartScene(int buildIndex, Handler handler) {
    if (isRestarting) return;
    isRestarting = true;
    targetBuildIndex = buildIndex;
    onAfterLoad = std::move(handler);
    Start(Reload());
}

Routine SceneReloader::Reload() {
    if (auto cover = LoadingScreen::Instance()) {
        auto isCovered = std::make_shared<bool>(false);
        cover->Open([isCovered] { *isCovered = true; }, false, true, 1);
        co_await Until([=] { return *isCovered; });
    }
    auto loading = Scene::Load(targetBuildIndex);
    co_await Until([=] { return loading->isDone; });
    isRestarting = false;
    if (Handler handler = std::exchange(onAfterLoad, {})) handler();
}
