// The save through starts, failures and restarts, with the real service beside it.
#include <gmock/gmock.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "core/save/long_text.h"
#include "core/save/save_controller.h"
#include "engine/app/application.h"
#include "engine/data/paths.h"
#include "engine/data/preferences.h"
#include "engine/net/web.h"
#include "tests/sdk/service.h"

using namespace Mistvale;

namespace {

class Saves : public ServiceTest {
protected:
    Saves() { StartGame(); }
    ~Saves() override { Preferences::CloseDevice(); }

    void StartGame() {
        manager = SceneObject::Create("Save")->Add<GameDataManager>();
        manager->player = {"app", "player"};
        saves = manager->Object()->Add<SaveController>();
    }
    // Ends the process as far as the save can tell, and begins a new one.
    void Restart() {
        Destroy(Ref<SceneObject>(manager->Object()));
        Frames(1);
        Preferences::CloseDevice();
        StartGame();
    }
    bool Boot() {
        auto done = [](Ref<GameDataManager> of) -> Task<bool> {
            co_await of->Init();
            co_return of->IsInit();
        };
        return Await(done(manager));
    }
    // Until nothing is on its way to the cloud any more.
    void LetUploadsArrive(int puts) {
        for (int i = 0; i < 2000 && service.Count("PUT", "/") < puts; ++i) {
            Frames(1, 0.001);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        EXPECT_EQ(service.Count("PUT", "/"), puts);
    }
    void Store(const char* key, int64_t version, bool isLocal) {
        GameData copy;
        copy.Version = version;
        copy.StringStorage["from"] = isLocal ? "device" : "cloud";
        if (isLocal)
            LongText::Save(key, ToText(copy));
        else
            EXPECT_TRUE(Await(CloudStorage::SignAndSave(manager->player, key, ToText(copy))));
    }

    Ref<GameDataManager> manager;
    Ref<SaveController> saves;
};

TEST_F(Saves, BeginInAnEmptyCloud) {
    ASSERT_TRUE(Boot());
    EXPECT_EQ(service.Count("GET", "/storage"), 4);
    LetUploadsArrive(3);
    EXPECT_EQ(manager->data->Version, 12);
    EXPECT_EQ(FromText<GameData>(LongText::Load("LocalGameComputeData")).Version, 12);
}

TEST_F(Saves, TheNewerCopyWinsAndTheDevicesOwnOnATie) {
    Store("LocalGameComputeData", 7, true);
    Store("CloudGameComputeDataV2", 7, false);
    ASSERT_TRUE(Boot());
    EXPECT_EQ(manager->data->Version, 19);
    EXPECT_EQ(manager->GetString("from"), "device");
    LetUploadsArrive(4);

    Restart();
    Store("CloudGameComputeDataV2", 50, false);
    ASSERT_TRUE(Boot());
    EXPECT_EQ(manager->data->Version, 62);
    EXPECT_EQ(manager->GetString("from"), "cloud");
}

// Somebody has written it in by hand, so that this copy wins.
TEST_F(Saves, OfTheHighestVersionAreNotLostWithTheNextChange) {
    for (bool isLocal : {true, false}) {
        Store(isLocal ? "LocalGameComputeData" : "CloudGameComputeDataV2", INT64_MAX, isLocal);
        for (int start = 0; start < 3; ++start) {
            ASSERT_TRUE(Boot());
            EXPECT_EQ(manager->GetString("from"), isLocal ? "device" : "cloud") << start;
            Web::Finish(1);
            Restart();
        }
        Preferences::Device().DeleteAll();
    }
}

// A player whose every upload fails still keeps what they earned, start after start.
TEST_F(Saves, EarningsSurviveACloudThatTakesNothing) {
    ASSERT_TRUE(Boot());
    LetUploadsArrive(3);
    saves->Save("Coins", true, 250);
    saves->Save("BattleConclusion", true, std::string("won"));
    service.ForgetFiles();
    for (int start = 0; start < 3; ++start) {
        Restart();
        ASSERT_TRUE(Boot());
        EXPECT_EQ(saves->Load<int>("Coins", true), 250);
        EXPECT_EQ(saves->Load<std::string>("BattleConclusion", true), "won");
        EXPECT_TRUE(DataSecurityInspection(*manager->data, "player"));
        Await(CloudStorage::Save(manager->player, "wait", "x"));
        service.ForgetFiles();
    }
}

// Also when the cloud has envelopes already, and an old copy on this device is newer still.
TEST_F(Saves, PlainValuesOfOldSavesGetTheirEnvelope) {
    int uploads = 0;
    for (int version : {3, 500}) {
        GameData old;
        old.Version = version;
        old.StringStorage["Coins"] = "90";
        LongText::Save("LocalGameData", ToText(old));
        ASSERT_TRUE(Boot());
        EXPECT_EQ(manager->data->Version, version + 12);
        EXPECT_EQ(saves->Load<int>("Coins", true), 90);
        EXPECT_EQ(manager->GetString("Coins"),
                  "{\"data\":90,\"computeData\":\"" + ComputeSaltedHashV2("90", "player") + "\"}");
        LetUploadsArrive(uploads += 3);
        Restart();
    }
    EXPECT_NE(ComputeSaltedHashV2("90", "player"), ComputeSaltedHashV2("90", "other"));
}

TEST_F(Saves, AFailedStartMayBeTriedAgain) {
    service.SetFault(StandIn::Fault::ServerError);
    EXPECT_FALSE(Boot());
    EXPECT_FALSE(manager->CloudDataLoaded());
    service.SetFault(StandIn::Fault::None);
    EXPECT_TRUE(Boot());
    EXPECT_TRUE(manager->CloudDataLoaded());
}

TEST_F(Saves, ATamperedCloudKeepsTheGameFromStartingAndIsNeverOverwritten) {
    int uploads = 0;
    for (const char* stored : {R"({"data":"{\"Version\":9}","signature":"x"})", R"({"data":"[]","signature":"x"})"}) {
        SCOPED_TRACE(stored);
        Await(CloudStorage::Save(manager->player, "CloudGameComputeDataV2", stored));
        EXPECT_FALSE(Boot());
        EXPECT_TRUE(manager->CloudDataLoaded());
        EXPECT_FALSE(manager->CloudDataSecurity());
        manager->SetInt("coins", ++uploads);
        LetUploadsArrive(2 * uploads);
        EXPECT_EQ(service.Count("PUT", "TamperedData"), uploads);
    }
    EXPECT_EQ(TakeErrors().size(), 1u);  // for the text that is no save at all
}

// It is put aside first; only where the device has none either, the player has to say that they begin anew.
TEST_F(Saves, ADamagedCloudCopyGivesWayToTheDevicesOwn) {
    const std::string signedNonsense =
        Json(Json::Object{{"data", "[]"}, {"signature", CloudStorage::GetSignature("[]", "player")}}).Text();
    int damaged = 0;
    const auto bootWith = [&](const std::string& answer) {
        Await(CloudStorage::Save(manager->player, "CloudGameComputeDataV2", answer));
        const bool isOn = Boot();
        EXPECT_TRUE(manager->CloudDataLoaded());
        EXPECT_EQ(service.Count("PUT", "BadData"), ++damaged);
        Web::Finish(1);
        return isOn;
    };
    EXPECT_FALSE(bootWith("{\"data\":"));
    EXPECT_FALSE(manager->CloudDataSecurity());
    EXPECT_EQ(service.Count("PUT", "/"), 2) << "nothing is written over it";

    Store("LocalGameComputeData", 7, true);
    for (const std::string& answer : {std::string("{\"data\":"), std::string("{}"), signedNonsense}) {
        EXPECT_TRUE(bootWith(answer)) << answer;
        EXPECT_EQ(manager->GetString("from"), "device");
        Restart();
        EXPECT_TRUE(Boot()) << "it is mended";
        EXPECT_EQ(service.Count("PUT", "BadData"), damaged);
        Web::Finish(1);
        Restart();
    }
    EXPECT_EQ(TakeErrors().size(), 1u);  // for the text that is no save at all
}

// As from a hotel's network that wants to see a room number first. Behind it may lie a newer copy than the device's.
TEST_F(Saves, AStrangersAnswerIsOneMoreFailedStart) {
    Store("LocalGameComputeData", 7, true);
    Store("CloudGameComputeDataV2", 50, false);
    service.SetFault(StandIn::Fault::DamagedText);
    EXPECT_FALSE(Boot());
    EXPECT_FALSE(manager->CloudDataLoaded());
    EXPECT_TRUE(manager->CloudDataSecurity());
    TakeErrors();
    service.SetFault(StandIn::Fault::None);
    EXPECT_TRUE(Boot());
    EXPECT_EQ(manager->GetString("from"), "cloud");
}

TEST_F(Saves, ALostKeyLocksNobodyOut) {
    ASSERT_TRUE(Boot());
    saves->Save("Coins", true, 250);
    const auto keys = folder / "secrets.json";
    for (bool isDamaged : {false, true, false}) {
        Web::Finish(1);
        Restart();
        isDamaged ? WriteFile(keys, "{\"cloud") : void(std::filesystem::remove(keys));
        ASSERT_TRUE(Boot());
        EXPECT_EQ(saves->Load<int>("Coins", true), 250);
        EXPECT_TRUE(DataSecurityInspection(*manager->data, "player"));
        EXPECT_EQ(TakeErrors().size(), isDamaged ? 1u : 0u);
    }
}

TEST_F(Saves, AKeyLostDuringAnUploadLocksNobodyOut) {
    ASSERT_TRUE(Boot());
    saves->Save("Coins", true, 250);
    service.SetFault(StandIn::Fault::Slowness);
    manager->SaveToCloud();
    std::filesystem::remove(folder / "secrets.json");
    Web::Finish(2);
    service.SetFault(StandIn::Fault::None);
    Restart();
    ASSERT_TRUE(Boot());
    EXPECT_EQ(saves->Load<int>("Coins", true), 250);
}

TEST_F(Saves, ADamagedValueCostsNoMoreThanItself) {
    ASSERT_TRUE(Boot());
    const auto load = [&]<class T>(const char* text, bool needCompute, T absent) {
        manager->SetString("value", text);
        return saves->Load<T>("value", needCompute, absent);
    };
    using Numbers = std::vector<int>;
    using Names = std::vector<std::string>;
    using Plan = std::vector<Numbers>;
    EXPECT_EQ(load("junk", false, 7), 7);
    EXPECT_EQ(load("junk", true, 7), 7);
    EXPECT_EQ(load("[]", true, 7), 7);
    EXPECT_EQ(load("{\"data\":\"x\",\"computeData\":\"\"}", true, 7), 7);
    EXPECT_EQ(load("{\"a\":1}", false, Names{"absent"}), Names{"absent"});
    EXPECT_EQ(load("[\"a\",2,\"c\"]", false, Names()), (Names{"a", "c"}));
    EXPECT_EQ(load("{\"data\":[1,\"x\",3],\"computeData\":5}", true, Numbers()), (Numbers{1, 0, 3}));
    EXPECT_EQ(load("[[1,2],7,[\"x\",4]]", false, Plan()), (Plan{{1, 2}, {}, {0, 4}}));
    const GameData record = load("{\"Version\":\"x\",\"IntStorage\":{\"a\":5}}", false, GameData{.Version = 3});
    EXPECT_EQ(record.Version, 3);
    EXPECT_EQ(*record.IntStorage.Find("a"), 5);
    EXPECT_EQ(TakeErrors().size(), 9u);
}

TEST_F(Saves, ADamagedValueOfMoneyKeepsNoStartFromEnding) {
    GameData old;
    old.Version = 3;
    old.StringStorage["Coins"] = "junk";
    old.StringStorage["Gems"] = "90";
    LongText::Save("LocalGameData", ToText(old));
    ASSERT_TRUE(Boot());
    EXPECT_EQ(saves->Load<int>("Coins", true), 0);
    EXPECT_EQ(saves->Load<int>("Gems", true), 90);
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(Saves, ChangesReachTheCloudTogetherAndNotTooOften) {
    ASSERT_TRUE(Boot());
    LetUploadsArrive(3);
    Frames(200, 1);  // the cool-down of the start is over
    manager->SetInt("a", 1);
    manager->SetInt("a", 1);
    Frames(1, 0.5);
    manager->SetInt("b", 2);
    Frames(1, 0.6);
    EXPECT_FALSE(manager->IsCloudSaveCoolDown());
    Frames(1, 0.6);
    EXPECT_TRUE(manager->IsCloudSaveCoolDown());
    LetUploadsArrive(4);
    manager->SetInt("b", 3);
    Frames(100, 1);
    LetUploadsArrive(4);
    Application::onPaused(true);  // leaving does not wait for any cool-down
    LetUploadsArrive(5);
}

TEST_F(Saves, LongTextsLeaveNoOldPieces) {
    for (size_t length : {5000, 1025, 1024, 0, 3}) {
        std::string text(length, 'x');
        LongText::Save("key", text);
        EXPECT_EQ(LongText::Load("key"), text);
        EXPECT_EQ(Preferences::Device().GetInt("key_LongString_SegmentCount"), int((length + 1023) / 1024));
    }
    EXPECT_FALSE(Preferences::Device().Has("key_LongString_Segment_New_1"));
    Preferences::Device().SetString("key_LongString_Segment_New_0", "?");
    EXPECT_EQ(LongText::Load("key"), "");
    EXPECT_EQ(TakeErrors().size(), 1u);
}

// Each round is a process of its own that earns coins, one a frame, and marks them as paid, until it is killed. The
// next one must start, and find at least as many as were reported, and as many as are marked.
TEST_F(Saves, SurviveTheGameBeingKilled) {
    Destroy(Ref<SceneObject>(manager->Object()));
    // A process that splits must have no other threads: its child might wait for ever for what one of them held. So
    // each child has a service of its own, on the same files.
    service.Stop();
    int reported = 0;
    for (int round = 0; round < 100; ++round) {
        int channel[2];
        ASSERT_EQ(pipe(channel), 0);
        pid_t child = fork();
        if (child == 0) {
            close(channel[0]);  // so that it ends when nobody reads any more
            StandIn ownService{folder / "service"};
            Endpoints::SetBase("http://127.0.0.1:" + std::to_string(ownService.Start()));
            StartGame();
            int coins = Boot() ? saves->Load<int>("Coins", true, 0) : -1;
            if (saves->Load<int>("Paid", false, 0) != coins) coins = -2;
            for (; write(channel[1], &coins, sizeof(coins)) == sizeof(coins); ++coins) {
                saves->Save("Coins", true, coins + 1);
                saves->Save("Paid", false, coins + 1);
                Frames(1);
            }
            _exit(1);
        }
        close(channel[1]);
        int coins = -1;
        ASSERT_EQ(read(channel[0], &coins, sizeof(coins)), int(sizeof(coins)));
        ASSERT_GE(coins, reported) << "in round " << round;
        // However slow the machine is, some saves get done.
        for (int i = 0; i < round % 4; ++i) ASSERT_EQ(read(channel[0], &coins, sizeof(coins)), int(sizeof(coins)));
        reported = coins;
        usleep(useconds_t(round * 37 % 3000));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        while (read(channel[0], &coins, sizeof(coins)) > 0) reported = coins;
        close(channel[0]);
    }
    EXPECT_GT(reported, 100);
}

}  // namespace
