// Videos for rewards: who gets which answer, and what happens to videos that fail.
#include <gmock/gmock.h>

#include "engine/base/class_state.h"
#include "engine/data/preferences.h"
#include "sdk/ads/iaa.h"
#include "sdk/remote_config.h"
#include "tests/engine/data/player_folder.h"
#include "tests/engine/object/world.h"

using Mistvale::RemoteConfig;
using Mistvale::IAA::IAA;
using testing::ElementsAre;

namespace {

struct Video : Mistvale::IAA::Impl::AbstractRewardedVideoAd {
    static inline std::vector<std::string> made;
    static inline Ref<Video> latest;
    int shown = 0, loaded = 0;

    void Load() override {
        ++loaded;
        LastLoadTime = Time::UnscaledNow();
    }
    void Show() override { ++shown; }
    void Fail(int code) {
        IsError = true;
        onError(code);
    }
};

class Videos : public WorldTest {
protected:
    Videos() {
        RestartProcess();
        IAA::device.makeRewardedVideo = [](const std::string& unit) {
            Video::made.push_back(unit);
            return Ref<Mistvale::IAA::Impl::AbstractRewardedVideoAd>(Video::latest =
                                                                         SceneObject::Create("Video")->Add<Video>());
        };
        Video::made.clear();
        SetUnits({"a", "b"});
        IAA::Init();
    }
    ~Videos() override {
        IAA::device.makeRewardedVideo = nullptr;
        Frame::Reset();
        Preferences::CloseDevice();
        RestartProcess();
    }

    static void SetUnits(const std::vector<std::string>& names) {
        auto& units = RemoteConfig::Instance().adIdConfig.rewardedVideoAdConfigs;
        units.clear();
        for (const std::string& name : names) units.push_back({name, "unit " + name});
    }
    void Ask(const std::string& who, const std::string& unit = "") {
        IAA::ShowRewardedVideoAd(
            [=, this](bool isWatched) { heard.push_back(who + (isWatched ? " watched" : " left")); },
            [=, this](int code) { heard.push_back(who + " error " + std::to_string(code)); }, who, unit);
    }
    void Count() {
        IAA::ShowRewardedVideoAdWithCount([this](int count) { heard.push_back(std::to_string(count)); }, {}, "label");
    }

    std::vector<std::string> heard;

private:
    PlayerFolder folder;
};

TEST_F(Videos, AnswerWhoAskedFirst) {
    Ask("first");
    Ask("second");
    EXPECT_EQ(Video::latest->shown, 1);
    Video::latest->onClose(true);
    Video::latest->onClose(true);  // too late to mean anything
    EXPECT_THAT(heard, ElementsAre("first watched"));
    Ask("third");
    Video::latest->onClose(false);
    EXPECT_THAT(heard, ElementsAre("first watched", "third left"));
    EXPECT_EQ(Video::made.size(), 1u) << "the same one is shown again";
}

TEST_F(Videos, MayBeAskedForWithinAnAnswer) {
    IAA::ShowRewardedVideoAd([this](bool) { Ask("next", "b"); }, {});
    Video::latest->onClose(true);
    Video::latest->onClose(true);
    EXPECT_THAT(heard, ElementsAre("next watched"));
}

TEST_F(Videos, AreCountedWhenTheyWereWatched) {
    for (bool isWatched : {true, false, true}) {
        Count();
        Video::latest->onClose(isWatched);
    }
    IAA::ClearRewardedVideoCount("label");
    Count();
    Video::latest->onClose(true);
    EXPECT_THAT(heard, ElementsAre("1", "1", "2", "1"));
}

TEST_F(Videos, TellWhyThereIsNone) {
    SetUnits({});
    Ask("early");
    SetUnits({"a"});
    IAA::device.makeRewardedVideo = nullptr;
    Ask("blind");
    // Without an ear for errors, a failure counts as not watched.
    IAA::ShowRewardedVideoAd([this](bool isWatched) { heard.push_back(isWatched ? "watched" : "left"); }, {});
    EXPECT_THAT(heard, ElementsAre("early error 1002", "blind error -2", "left"));
}

TEST_F(Videos, ThatFailMakeRoomForTheNext) {
    Ask("somebody", "b");
    EXPECT_THAT(Video::made, ElementsAre("unit b"));
    Video::latest->Fail(7);
    EXPECT_THAT(heard, ElementsAre("somebody error 7"));
    Frames(3);
    EXPECT_EQ(Video::made.size(), 2u);
    EXPECT_FALSE(IAA::IsRewardedVideoError());
}

TEST_F(Videos, WithoutAnotherAreLoadedAgainEverySecond) {
    SetUnits({"a"});
    Ask("somebody");
    Video::latest->Fail(7);
    Frames(5 * 64 + 10);
    EXPECT_THAT(Video::latest->loaded, testing::AllOf(testing::Ge(4), testing::Le(6)));
    EXPECT_EQ(Video::made.size(), 1u);
}

}  // namespace
