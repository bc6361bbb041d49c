#include "sdk/ads/film_ad.h"

#include <cmath>

#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "engine/ui/label.h"

using Quillon::Distribution::Localization;

namespace Mistvale::IAA::Impl {

// It lies on the disk already.
void FilmAd::Load() {
    LastLoadTime = Time::UnscaledNow();
    IsError = false;
}

void FilmAd::Show() {
    film->Play();
    collectText->SetText(Localization::GetTranslation("video_collect"));
    elapsed = 0;
    Refresh();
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
    if (!film->IsPlaying()) return;
    film->Stop();
    onClose(IsOver());
}

}  // namespace Mistvale::IAA::Impl
