#include "ui/loading_screen.h"

#include "core/localization/localization.h"
#include "engine/object/show.h"
#include "engine/ui/canvas.h"
#include "engine/ui/label.h"

void LoadingScreen::OnSingletonInit() {
    if (!canvasGroup) canvasGroup = Get<CanvasGroup>();
    if (!canvas) canvas = Get<Canvas>();
    Open({}, true, false, 0);
}

void LoadingScreen::Open(Handler onOpened, bool instant, bool showText, int loadingScreen) {
    IsOpen = true;
    for (size_t i = 0; i < loadingScreens.size(); ++i) Show(loadingScreens[i], int(i) == loadingScreen);
    if (loadingText) loadingText->Object()->SetActive(showText);
    if (canvas) canvas->SetEnabled(true);
    canvasGroup->blocksInput = canvasGroup->isInteractable = true;
    canvasGroup->opacity = instant ? 1 : 0;
    currentTween.Kill();
    if (!instant)
        Fade(1, std::move(onOpened));
    else if (onOpened)
        onOpened();
    if (showText) ShowLoading();
}

void LoadingScreen::Close() {
    currentTween.Kill();
    Fade(0, [this] {
        IsOpen = false;
        canvasGroup->blocksInput = canvasGroup->isInteractable = false;
        if (canvas) canvas->SetEnabled(false);
        dots.Stop();
    });
}

void LoadingScreen::Fade(float opacity, Handler atEnd) {
    currentTween = Tweens::To(canvasGroup, &CanvasGroup::opacity, opacity, fadeDuration)
                       .Eased(fadeEase)
                       .InRealTime()
                       .OnComplete(std::move(atEnd));
}

void LoadingScreen::ShowLoadingText() {
    if (loadingText) loadingText->Object()->SetActive(true);
    ShowLoading();
}

void LoadingScreen::ShowLoading() {
    dots.Stop();
    if (loadingText) dots = Start(Dots(Quillon::Distribution::Localization::GetTranslation("generic_loading")));
}

Routine LoadingScreen::Dots(std::string status) {
    for (int count = 1;; count = count % dotMax + 1) {
        loadingText->SetText(status + std::string(size_t(count), '.'));
        co_await RealSeconds(dotStep);
    }
}
