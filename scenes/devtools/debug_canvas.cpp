#include "scenes/devtools/debug_canvas.h"

#include "devtools/debug_canvas/banner_ad_debug_display.h"
#include "devtools/debug_canvas/interstitial_ad_debug_display.h"
#include "devtools/debug_canvas/rewarded_video_ad_debug_display.h"
#include "scenes/kit/ui.h"
#include "sdk/ads/iaa.h"
#include "sdk/remote_config.h"

using namespace Mistvale;
using namespace Mistvale::DebugCanvas;
using CustomAd = RemoteConfig::CustomAdIdConfig;

namespace {

constexpr float screenPoints = BannerAdDebugDisplay::ScreenWidth;

Made<ImageView> AddWindow(Ui screen, const std::string& title, const std::string& words) {
    screen.Picture("ui/white").Fill().Colour(Palette::Ink.WithAlpha(0.8f));
    auto window = screen.Panel("Window").Size(1080, 520);
    window.Title(title);
    window.Text(words, 48).At(0, 40).Size(960, 100).Shrink(24);
    return window;
}

Ref<IAA::Impl::AbstractRewardedVideoAd> MakeRewardedVideo(const std::string& adUnitId) {
    Ui screen = Ui::Screen("Rewarded video placeholder", Sheet::Payment);
    auto display = screen.Add<RewardedVideoAdDebugDisplay>();
    auto window = AddWindow(screen, "Rewarded video", "\"" + adUnitId + "\" would be shown here.");
    window.Button("Cancel", Look::Secondary)
        .Hang(0, 0)
        .At(60, 44)
        .Size(440, 130)
        .OnClick(display, &RewardedVideoAdDebugDisplay::Cancel);
    window.Button("Complete", Look::Primary)
        .Hang(1, 0)
        .At(-60, 44)
        .Size(440, 130)
        .OnClick(display, &RewardedVideoAdDebugDisplay::Complete);
    screen.Object()->SetActive(false);
    return display;
}

Ref<IAA::Impl::AbstractInterstitialAd> MakeInterstitial(const std::string& adUnitId) {
    Ui screen = Ui::Screen("Interstitial placeholder", Sheet::Payment);
    auto display = screen.Add<InterstitialAdDebugDisplay>();
    auto window = AddWindow(screen, "Interstitial", "\"" + adUnitId + "\" would be shown here.");
    window.Button("Close", Look::Primary)
        .Hang(0.5f, 0)
        .At(0, 44)
        .Size(440, 130)
        .OnClick(display, &InterstitialAdDebugDisplay::Close);
    screen.Object()->SetActive(false);
    return display;
}

// A plate with its name on it, so large on a telephone's screen.
template <class Display>
std::pair<Ref<Display>, Made<ImageView>> AddPlate(const std::string& name, Vec2 points) {
    Ui screen = Ui::Screen("Ad placeholder", Sheet::Toasts);
    auto display = screen.Add<Display>();
    const Vec2 size = points * (screen.Object()->Get<UiRect>()->Size().x / screenPoints);
    auto plate = screen.Panel("Plate", Look::Inset).Size(size.x, size.y);
    plate.Text(name, 42).Fill(16, 10, 16, 10).Shrink(18);
    return {display, plate};
}

Ref<IAA::Impl::AbstractDisplayAd> MakeBanner(IAA::BannerAdSize size) {
    const bool isLarge = size == IAA::BannerAdSize::MaxSizeBanner;
    const int width = isLarge ? BannerAdDebugDisplay::ScreenWidth : BannerAdDebugDisplay::MinWidth;
    const int height = isLarge ? 130 : 100;
    auto [display, plate] = AddPlate<BannerAdDebugDisplay>("Banner", {float(width), float(height)});
    display->plate = plate.Object()->Get<UiRect>();
    display->SetStyle((BannerAdDebugDisplay::ScreenWidth - width) / 2, 0, width, height);
    return display;
}

Vec2 SizeOf(const CustomAd& ad) {
    switch (ad.type) {
        case CustomAd::CustomAdType::Single:
            return {68, 106};
        case CustomAd::CustomAdType::Multiple:
            return {float(ad.columns) * 72, float(ad.rows) * 82 + 28};
        case CustomAd::CustomAdType::Matrix:
            return {screenPoints, float(ad.rows) * 84 + 69};
    }
    return {};
}

// Only a wall, which may cover everything, can be closed by itself.
Ref<IAA::Impl::AbstractDisplayAd> MakeCustom(const std::string& label, Vec2 corner) {
    const CustomAd& ad = *std::ranges::find(RemoteConfig::Instance().adIdConfig.customAdIds, label, &CustomAd::label);
    auto [display, plate] = AddPlate<AdDebugDisplay>(label, SizeOf(ad));
    const Vec2 place = corner / plate.Object()->GetInParents<Canvas>()->Scale();
    auto rect = plate.Object()->Get<UiRect>();
    rect->SetPivot({0, 1});
    rect->SetAnchors({0, 0}, {0, 0});
    rect->SetAnchoredPosition(place);
    if (ad.type == CustomAd::CustomAdType::Matrix)
        plate.IconButton("close", Look::Danger)
            .Hang(1, 1)
            .At(-16, -16)
            .Size(90, 90)
            .OnClick(display, &AdDebugDisplay::Hide);
    return display;
}

}  // namespace

void AddDebugCanvas() {
    IAA::AdFamily& placeholders = IAA::IAA::placeholders;
    placeholders.makeRewardedVideo = MakeRewardedVideo;
    placeholders.makeInterstitial = MakeInterstitial;
    placeholders.makeBanner = MakeBanner;
    placeholders.makeCustom = MakeCustom;
}
