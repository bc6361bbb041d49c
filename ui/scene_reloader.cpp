/*
 * Covers the screen, loads the scene, then calls the handler, each step waiting for the one
 * before. Without a loading screen the loading begins at once.
 */
#include "ui/scene_reloader.h"

#include "ui/loading_screen.h"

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
        std::function<bool()> hasCovered = [=] { return *isCovered; };
        co_await Until(hasCovered);
    }
    auto loading = Scene::Load(targetBuildIndex);
    std::function<bool()> hasLoaded = [=] { return loading->isDone; };
    co_await Until(hasLoaded);
    // Freed before the handler runs, so that the handler may itself ask for a restart. The field
    // is emptied first too, and a handler stored by that request is kept.
    isRestarting = false;
    if (Handler handler = std::exchange(onAfterLoad, {})) handler();
}
