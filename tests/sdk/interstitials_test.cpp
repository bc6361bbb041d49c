// Advertisements that bring no reward: who waits for them, and for how long.
#include <gmock/gmock.h>

#include "engine/data/preferences.h"
#include "sdk/ads/iaa.h"
#include "sdk/remote_config.h"
#include "tests/engine/data/player_folder.h"
#include "tests/engine/object/world.h"

using Mistvale::RemoteConfig;
using Mistvale::IAA::AdFamily;
using Mistvale::IAA::BannerAdSize;
using Mistvale::IAA::IAA;
using testing::ElementsAre;

namespace {

struct Interstitial : Mistvale::IAA::Impl::AbstractInterstitialAd {
    int shown = 0, loaded = 0;
    void Load() override {
        ++loaded;
        IsError = false;
    }
    void Show() override { ++shown; }
};

struct Video : Mistvale::IAA::Impl::AbstractRewardedVideoAd {
    void Load() override {}
    void Show() override { onClose(true); }
};

struct Display : Mistvale::IAA::Impl::AbstractDisplayAd {
    bool isSeen = false;
    void Show() override { isSeen = true; }
    void Hide() override { isSeen = false; }
};

template <class T>
auto Make() {
    return [](const auto&...) { return SceneObject::Create("Ad")->Add<T>(); };
}

class Interstitials : public WorldTest {
protected:
    Interstitials() {
        RestartProcess();
        IAA::device = {.makeRewardedVideo = Make<Video>(), .makeInterstitial = Make<Interstitial>()};
        IAA::placeholders = {.makeBanner = Make<Display>(), .makeCustom = Make<Display>()};
        RemoteConfig::Instance().adIdConfig = {.rewardedVideoAdConfigs = {{"a", "a"}},
                                               .customAdIds = {{.label = "wall"}},
                                               .interstitialAdId = "i",
                                               .bannerId = "b"};
        IAA::Init();
    }
    ~Interstitials() override {
        IAA::device = IAA::placeholders = {};
        Frame::Reset();
        Preferences::CloseDevice();
        RestartProcess();
    }

    void Show() {
        IAA::ShowInterstitialAd([this] { heard.push_back("closed"); }, [this] { heard.push_back("failed"); });
    }
    void AskForVideo() {
        IAA::ShowRewardedVideoAd([this](bool) { heard.push_back("video"); }, {});
    }
    static Interstitial& Shown() { return static_cast<Interstitial&>(*IAA::device.interstitial); }

    std::vector<std::string> heard;

private:
    PlayerFolder folder;
};

TEST_F(Interstitials, HoldUpVideosUntilTheyAreClosed) {
    Show();
    AskForVideo();
    Shown().onClose();
    AskForVideo();
    EXPECT_THAT(heard, ElementsAre("closed", "video"));
    Show();
    EXPECT_EQ(Shown().shown, 2);
    Frames(29 * 20, 0.05);
    AskForVideo();
    Frames(2 * 20, 0.05);
    AskForVideo();
    EXPECT_THAT(heard, ElementsAre("closed", "video", "video")) << "only for half a minute";
}

TEST_F(Interstitials, CountAsClosedWhereThereIsNone) {
    Show();
    Shown().IsError = true;
    Shown().onError(7);
    Show();
    EXPECT_THAT(heard, ElementsAre("failed", "closed"));
    Frames(3);
    EXPECT_EQ(Shown().loaded, 0) << "it gets a second between its tries";
    Frames(64);
    EXPECT_EQ(Shown().loaded, 1);
    IAA::device.interstitial = nullptr;
    RemoteConfig::Instance().adIdConfig.interstitialAdId = "";
    Show();
    AskForVideo();
    EXPECT_THAT(heard, ElementsAre("failed", "closed", "closed", "video"));
}

TEST_F(Interstitials, AndOthersBelongToTheirFamily) {
    IAA::ShowBannerAd(BannerAdSize::MinSizeBanner);
    IAA::ShowCustomAd("wall", {});
    EXPECT_FALSE(IAA::device.banner) << "the device can't make any";
    *IAA::IsDebugging = true;
    IAA::HideBannerAd();
    IAA::ShowBannerAd(BannerAdSize::MinSizeBanner);
    IAA::ShowCustomAd("wall", {});
    IAA::ShowCustomAd("nobody's", {});
    const auto isSeen = [](const auto& ad) { return static_cast<Display&>(*ad).isSeen; };
    EXPECT_TRUE(isSeen(IAA::placeholders.banner));
    ASSERT_EQ(IAA::placeholders.customs.size(), 1u);
    EXPECT_TRUE(isSeen(IAA::placeholders.customs["wall"]));
    *IAA::IsDebugging = false;
    IAA::HideAllCustomAds();
    EXPECT_FALSE(isSeen(IAA::placeholders.customs["wall"]));
}

}  // namespace
