#pragma once
#include "engine/base/log.h"
#include "engine/object/scene_object.h"

// A turning wheel over the whole screen, as long as the game waits for somebody else. The
// scene makes what it shows; here it is switched.
class LoadingPanel : public Component {
public:
    void ShowLoading() { Object()->SetActive(true); }
    void HideLoading() {
        Log::Info("隐藏加载");
        Object()->SetActive(false);
    }
};

// Shows it for as long as this lives, however the waiting ends.
class LoadingSign {
public:
    explicit LoadingSign(Ref<LoadingPanel> shown) : panel(std::move(shown)) {
        if (panel) panel->ShowLoading();
    }
    ~LoadingSign() {
        if (panel) panel->HideLoading();
    }
    LoadingSign(const LoadingSign&) = delete;

private:
    Ref<LoadingPanel> panel;
};
