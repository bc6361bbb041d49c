#include "ui/game_async_load_controller.h"

#include "engine/base/enum_names.h"
#include "engine/base/format.h"
#include "engine/base/log.h"

void GameAsyncLoadController::OnSingletonInit() {
    for (const AsyncUIConfig& config : uiReferenceList) uiLoadInfos[config.UIName] = {config, nullptr, false};
}

Task<Ref<SceneObject>> GameAsyncLoadController::ShowUI(AsyncUIType type, Ref<SceneObject> uiRoot) {
    auto found = uiLoadInfos.find(type);
    if (found == uiLoadInfos.end()) {
        Log::Error(Format("There is no pop-up {0}", NameOf(type)));
        co_return nullptr;
    }
    UILoadInfo& info = found->second;
    if (info.UIObject) co_return info.UIObject;
    if (info.IsLoading) co_return nullptr;

    info.IsLoading = true;
    co_await NextFrame();
    info.IsLoading = false;
    Log::Guard(Format("Loading the pop-up {0}", NameOf(type)), [&] {
        Ref<SceneObject> original = info.config.makeTemplate();
        info.UIObject = Instantiate(original, uiRoot);
        Destroy(original);
    });
    co_return info.UIObject;
}

Ref<SceneObject> GameAsyncLoadController::GetUI(AsyncUIType type) const {
    auto found = uiLoadInfos.find(type);
    return found == uiLoadInfos.end() ? nullptr : found->second.UIObject;
}

void GameAsyncLoadController::HideUI(AsyncUIType type) {
    auto found = uiLoadInfos.find(type);
    if (found == uiLoadInfos.end()) return Log::Error(Format("There is no pop-up {0}", NameOf(type)));
    Hide(found->second);
}

void GameAsyncLoadController::ReleaseAll() {
    for (auto& [type, info] : uiLoadInfos) Hide(info);
}

void GameAsyncLoadController::Hide(UILoadInfo& info) {
    if (!info.UIObject) return;
    info.UIObject->SetActive(false);
    if (info.config.ReleaseOnDisable)
        Destroy(info.UIObject);
    else
        info.UIObject->SetParent(defaultUIRoot, SceneObject::Keep::LocalPlace);
}
