#include "sdk/ads/iaa.h"

#include <algorithm>

#include "devtools/debug_canvas/banner_ad_debug_display.h"
#include "devtools/debug_canvas/custom_ad_placeholder.h"
#include "devtools/sdk_demo/feature_tests.h"
#include "devtools/sdk_demo/modal.h"
#include "engine/base/format.h"

namespace Mistvale::Demo {
namespace {

// For every third video, every fourth... The first that fits is taken.
struct Placement {
    int every;
    const char *label, *unitLabel;
};
constexpr Placement placements[] = {{3, "激励1", "video-revive"},
                                    {4, "激励2", "video-energy"},
                                    {5, "激励3", "video-role"},
                                    {7, "激励4", "video-aaaa"},
                                    {1, "激励5", ""}};

// The device itself has neither banners nor places of the game's own.
void TellWhetherThere(const Ref<Row>& row, bool isThere) {
    if (!isThere) row->SetContent("There is none. \"Debugging\" shows placeholders.");
}

int shownVideos = 0;

const Placement& NextPlacement() {
    ++shownVideos;
    return *std::ranges::find_if(placements, [](const Placement& p) { return shownVideos % p.every == 0; });
}

}  // namespace

void IaaTest::CreateTest() {
    auto page = TestManager::Instance->CreateTest("IAA Test");
    // First, for the banner comes up over the page's lower end.
    auto banner = page->AddRow("Banner Ad");
    banner->AddButton("Show", [banner] {
        IAA::IAA::ShowBannerAd(IAA::BannerAdSize::MaxSizeBanner);
        TellWhetherThere(banner, IAA::IAA::BannerAdExists());
    });
    banner->AddButton("Hide", IAA::IAA::HideBannerAd);
    auto width = page->AddRow("Banner Placeholder");
    for (int points : {300, 500, 844})
        width->AddButton(std::to_string(points) + " wide", [points, width] {
            auto shown = SceneObject::Find<DebugCanvas::BannerAdDebugDisplay>();
            TellWhetherThere(width, bool(shown));
            if (shown) shown->SetWidth(points);
        });
    auto video = page->AddRow("Rewarded Video Ad"), interstitial = page->AddRow("Interstitial Ad");
    video->AddButton("Show", [this, video] { ShowVideo(video); });
    interstitial->AddButton("Show", [interstitial] { ShowInterstitial(interstitial); });
    auto counted = page->AddRow("Counted Video Ad");
    counted->AddButton("Show", [counted] {
        IAA::IAA::ShowRewardedVideoAdWithCount(
            [counted](int count) { counted->SetContent(Format("Watched {0}", count)); }, {}, "test");
    });
    counted->AddButton("Clear", [] { IAA::IAA::ClearRewardedVideoCount("test"); });
    for (const auto& place : customAds) {
        const auto* config = place->GetConfig();
        if (!config) continue;
        auto row = page->AddRow("Custom Ad - " + config->label);
        row->AddButton("Show", [place, row, label = config->label] {
            place->Show();
            TellWhetherThere(row, IAA::IAA::CustomAdExists(label));
        });
        row->AddButton("Hide", [place] { place->Hide(); });
    }
    page->AddRow("All Custom Ads")->AddButton("Hide", IAA::IAA::HideAllCustomAds);
    auto existing = page->AddRow("What is there");
    existing->AddButton("Look", [this, existing] { existing->SetContent(WhatExists()); });
    auto debugging = page->AddRow("Debugging");
    auto debug = [debugging](bool isOn) {
        IAA::IAA::EnableDebugging(isOn);
        debugging->SetContent(isOn ? "Placeholders are shown." : "The device's own are shown: no banners.");
    };
    debugging->AddButton("Enable", [debug] { debug(true); });
    debugging->AddButton("Disable", [debug] { debug(false); });
}

std::string IaaTest::WhatExists() const {
    using IAA::IAA;
    std::string there;
    const auto add = [&](const std::string& kind, bool exists, bool hasFailed = false) {
        if (exists) there += (there.empty() ? "" : ", ") + kind + (hasFailed ? " (failed)" : "");
    };
    add("rewarded video", IAA::RewardedVideoAdExists(), IAA::IsRewardedVideoError());
    add("interstitial", IAA::InterstitialAdExists(), IAA::IsInterstitialAdError());
    add("banner", IAA::BannerAdExists());
    for (const auto& place : customAds)
        if (const auto* config = place->GetConfig()) add(config->label, IAA::CustomAdExists(config->label));
    return there.empty() ? "Nothing yet." : there;
}

void IaaTest::ShowInterstitial(Ref<Row> row) {
    const auto onClose = [row] {
        constexpr const char* words = "Interstitial Ad Closed";
        row->SetContent(words);
        Modal::Instance->Show(words, words);
    };
    IAA::IAA::ShowInterstitialAd(
        onClose, [row] { row->SetContent("Interstitial Ad Failed"); }, "test");
}

void IaaTest::ShowVideo(Ref<Row> row) {
    const Placement& placement = NextPlacement();
    auto tell = [row, label = std::string(placement.label)](const std::string& words) {
        if (row) row->SetContent(label + ": " + words);
    };
    IAA::IAA::ShowRewardedVideoAd(
        [tell](bool isWatched) {
            const std::string outcome = std::string("did it finish playing? ") + (isWatched ? "Yes!" : "No");
            tell(outcome);
            Modal::Instance->Show("Rewarded Video Ad Closed", "Rewarded video ad closed, " + outcome);
        },
        [tell](int code) { tell("error " + std::to_string(code)); }, placement.label, placement.unitLabel);
}

}  // namespace Mistvale::Demo
