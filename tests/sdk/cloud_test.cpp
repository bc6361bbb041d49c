// What the makers' servers keep for a player, and the settings they give.
#include <gmock/gmock.h>

#include "engine/data/paths.h"
#include "engine/net/web.h"
#include "sdk/cloud_storage.h"
#include "sdk/http.h"
#include "sdk/remote_config.h"
#include "sdk/secrets.h"
#include "tests/sdk/service.h"

using namespace Mistvale;
using Outcome = CloudStorage::Loaded::Outcome;

namespace {

class Cloud : public ServiceTest {
protected:
    CloudStorage::Player player{"app", "player 1/../x"};
};

TEST_F(Cloud, KeepsATextForItsPlayerAlone) {
    EXPECT_EQ(Await(CloudStorage::Load(player, "Save")).outcome, Outcome::NoData);
    EXPECT_TRUE(Await(CloudStorage::SignAndSave(player, "Save", "{\"coins\":250}")));
    auto loaded = Await(CloudStorage::LoadAndVerify(player, "Save"));
    EXPECT_EQ(loaded.outcome, Outcome::Success);
    EXPECT_EQ(loaded.data, "{\"coins\":250}");
    EXPECT_EQ(Await(CloudStorage::Load({"app", "player 2"}, "Save")).outcome, Outcome::NoData);
}

TEST_F(Cloud, SeesWhenATextWasChangedOrBelongsToAnother) {
    Await(CloudStorage::SignAndSave(player, "Save", "{\"coins\":250}"));
    std::string envelope = Await(CloudStorage::Load(player, "Save")).data;
    Await(CloudStorage::Save({"app", "thief"}, "Save", envelope));
    EXPECT_EQ(Await(CloudStorage::LoadAndVerify({"app", "thief"}, "Save")).outcome, Outcome::Manipulated);
    envelope.replace(envelope.find("250"), 3, "999");
    Await(CloudStorage::Save(player, "Save", envelope));
    auto changed = Await(CloudStorage::LoadAndVerify(player, "Save"));
    EXPECT_EQ(changed.outcome, Outcome::Manipulated);
    EXPECT_EQ(changed.data, "{\"coins\":999}");
}

// As from a hotel's network that wants to see a room number first.
TEST_F(Cloud, TakesNoStrangersAnswerForATamperedSave) {
    for (const char* answer : {"<html>Log in</html>", "null", "[]", "{}", "{\"data\":7}", "{\"data\":\"half of"}) {
        Await(CloudStorage::Save(player, "Save", answer));
        const auto loaded = Await(CloudStorage::LoadAndVerify(player, "Save"));
        EXPECT_EQ(loaded.outcome, Outcome::Unreadable) << answer;
        EXPECT_EQ(loaded.data, answer);
    }
}

// Whoever takes a failure for an empty cloud would overwrite a player's progress.
TEST_F(Cloud, TellsNothingStoredFromNotKnown) {
    service.SetFault(StandIn::Fault::ServerError);
    EXPECT_EQ(Await(CloudStorage::Load(player, "Save")).outcome, Outcome::Failure);
    EXPECT_FALSE(Await(CloudStorage::Save(player, "Save", "x")));
    EXPECT_EQ(Await(CloudStorage::Load({"app", ""}, "Save")).outcome, Outcome::Failure);
    service.SetFault(StandIn::Fault::Slowness);
    EXPECT_EQ(Await(CloudStorage::Load(player, "Save")).outcome, Outcome::NoData);
}

TEST_F(Cloud, SecretsStayTheSameAndBelongToThePlayer) {
    std::string secret = Secret("salt", 38);
    EXPECT_EQ(secret.size(), 38u);
    EXPECT_EQ(Secret("salt", 38), secret);
    EXPECT_NE(Secret("other", 38), secret);
    using std::filesystem::perms;
    auto rights = std::filesystem::status(Paths::UserData() / "secrets.json").permissions();
    EXPECT_EQ(rights & (perms::group_all | perms::others_all), perms::none);

    WriteFile(Paths::UserData() / "secrets.json", "{\"salt\":");
    EXPECT_NE(Secret("salt", 38), secret);
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(Cloud, SettingsAreTakenOverOnlyFromASuccess) {
    RemoteConfig& config = RemoteConfig::Instance();
    EXPECT_FALSE(config.appId.empty());
    EXPECT_EQ(config.GetCustomInt("SaveCloudCooldown"), 180);
    service.SetFault(StandIn::Fault::ServerError);
    EXPECT_FALSE(Await(config.Load()));
    EXPECT_EQ(config.GetCustomInt("SaveCloudCooldown"), 180);

    config.adIdConfig.interstitialAdId = "built in";
    config.shareTitles = {"built in"};
    config.Apply(
        R"({"appId":"new","exchangeRate":0,"trackRate":0.5,"gravity":{"debug":true},"customData":[)"
        R"({"key":"a","value":"TRUE"},{"key":"b","value":"12.5"},{"key":"c","value":"yes"},{"key":"d","value":" 9000000000 "}]})");
    EXPECT_EQ(config.appId, "new");
    EXPECT_EQ(config.exchangeRate, 100);
    EXPECT_EQ(config.projectGroup, "Mistvale");
    EXPECT_EQ(config.adIdConfig.interstitialAdId, "built in");
    EXPECT_EQ(config.shareTitles.size(), 1u);
    EXPECT_EQ(config.trackRate, 0.5f);
    EXPECT_TRUE(config.gravity.debug);
    EXPECT_TRUE(config.GetCustomBool("a"));
    EXPECT_EQ(config.GetCustomInt("b", 7), 7);
    EXPECT_EQ(config.GetCustomInt("d", 7), 7);
    EXPECT_EQ(config.GetCustomLong("d"), 9'000'000'000);
    EXPECT_FALSE(config.GetCustomBool("c", true));
    EXPECT_EQ(config.GetCustomInt("SaveCloudCooldown", 5), 5);
    config.Apply("{\"appId\":");
    EXPECT_EQ(config.appId, "new");
    config.Apply(R"({"adIdConfig":{"rewardedVideoAdConfigs":[],"rewardedVideoAdIds":["x","y"]}})");
    EXPECT_EQ(config.adIdConfig.rewardedVideoAdConfigs[1].label, "video1");
}

TEST_F(Cloud, SettingsSayWhoseReportsTheseAre) {
    RemoteConfig& config = RemoteConfig::Instance();
    for (auto [group, log] : {std::pair{"Mistvale", "log"},
                              {"Quillon", "log"},
                              {"DevOnly", "test_log1"},
                              {"mistvale", "test_log1"},
                              {"", "test_log1"}}) {
        config.projectGroup = group;
        EXPECT_EQ(config.LogStoreUrl(), Endpoints::Base() + "/logstores/" + log + "/track") << group;
    }
    EXPECT_EQ(config.CdnUrl(), Endpoints::Base() + "/RemoteConfig/" + config.appId + ".json");
}

TEST_F(Cloud, SettingsMayComeFromASecondHost) {
    StandIn second{folder / "second"};
    Endpoints::SetSecondConfigHost("http://127.0.0.1:" + std::to_string(second.Start()));
    RemoteConfig& config = RemoteConfig::Instance();
    std::string firstHost = Endpoints::Base();
    Endpoints::SetBase("http://127.0.0.1:1");
    EXPECT_FALSE(Await(config.Load())) << "both are asked, and the second has none";
    EXPECT_EQ(second.Count("GET", "/RemoteConfig/"), 1);
    Endpoints::SetSecondConfigHost("");
    Endpoints::SetBase(firstHost);
}

TEST_F(Cloud, AForcedLoadingWaitsForThePlayerBetweenItsRounds) {
    RemoteConfig& config = RemoteConfig::Instance();
    config.forceLoadRemote = true;
    config.autoRetryCount = 2;
    int suspended = 0;
    RemoteConfig::LoadFailSuspend = [&](RemoteConfig&) { ++suspended; };
    Task<bool> loading = config.Load();
    auto waitForPause = [&](int pauses) {
        for (int i = 0; i < 20000 && suspended < pauses; ++i) {
            Frames(1, 0.05);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        Frames(20, 0.05);
        EXPECT_EQ(suspended, pauses);
        EXPECT_EQ(service.Count("GET", "/RemoteConfig/"), 2 * pauses);
    };
    waitForPause(1);
    config.ContinueReLoadRemoteConfig();
    waitForPause(2);
    EXPECT_FALSE(loading.IsDone());
    RemoteConfig::LoadFailSuspend = nullptr;
    // It must not outlive the settings.
    config.forceLoadRemote = false;
    config.ContinueReLoadRemoteConfig();
    EXPECT_FALSE(Await(loading));
}

}  // namespace
