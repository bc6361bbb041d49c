#pragma once
#include <functional>
#include <string>
#include <vector>

#include "core/persistent_singleton.h"
#include "engine/motion/tween.h"

class Canvas;
class CanvasGroup;
class Label;

// The cover over every change of scene. It is up when the game starts, and whoever makes the
// next scene closes it once there is something to see. It moves in real time.
class LoadingScreen : public PersistentSingleton<LoadingScreen> {
public:
    using Handler = std::function<void()>;

    // Set by the scene; all but the group may be absent.
    Ref<CanvasGroup> canvasGroup;
    Ref<Canvas> canvas;
    Ref<Label> loadingText;
    std::vector<Ref<SceneObject>> loadingScreens;  // 0 when the game starts, 1 between scenes
    float fadeDuration = 0.5f;
    Ease fadeEase = Ease::OutQuad;
    float dotStep = 0.35f;
    int dotMax = 3;

    bool IsOpen = false;

    void Open(Handler onOpened, bool instant, bool showText, int loadingScreen);
    void Close();
    void ShowLoading();
    // The same for a cover that was opened without words.
    void ShowLoadingText();

protected:
    void OnSingletonInit() override;

private:
    void Fade(float opacity, Handler atEnd);
    Routine Dots(std::string status);

    Tween currentTween;
    RoutineHandle dots;
};
