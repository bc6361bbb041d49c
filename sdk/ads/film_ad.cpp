#include "sdk/ads/film_ad.h"

#include <cmath>

#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "engine/draw/camera.h"
#include "engine/object/scene.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"

using Quillon::Distribution::Localization;

namespace Mistvale::IAA::Impl {

// It lies on the disk already.
void FilmAd::Load() {
    LastLoadTime = Time::UnscaledNow();
    IsError = false;
}

void FilmAd::Show() {
    auto camera = makeStage();
    stage = camera->Object();
    Scene::KeepThroughLoads(stage);
    picture->SetSprite(Sprite::Of(camera->target));
    // The language may have changed since the last one.
    title->SetText(Localization::GetTranslation("video_film"));
    collectText->SetText(Localization::GetTranslation("video_collect"));
    elapsed = 0;
    Refresh();
    Object()->SetActive(true);
}

void FilmAd::OnFrame() {
    if (IsOver()) return;
    elapsed += Time::UnscaledDelta();
    Refresh();
}

void FilmAd::Refresh() {
    leaveButton->SetActive(!IsOver());
    collectButton->SetActive(IsOver());
    const int left = int(std::ceil(Seconds - elapsed));
    message->SetText(IsOver() ? Localization::GetTranslation("video_earned")
                              : Format(Localization::GetTranslation("video_rewardIn"), left));
}

void FilmAd::Leave() {
    if (!Object()->IsActive()) return;
    Object()->SetActive(false);
    Destroy(stage);
    onClose(IsOver());
}

}  // namespace Mistvale::IAA::Impl
