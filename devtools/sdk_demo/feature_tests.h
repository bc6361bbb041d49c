#pragma once
#include "devtools/sdk_demo/abstract_test.h"
#include "engine/sound/voice.h"

class PopUp;

namespace Mistvale {
class SidebarGuide;
namespace DebugCanvas {
class CustomAdPlaceholder;
}
}  // namespace Mistvale

// The pages of the SDK's demo, a class each.
namespace Mistvale::Demo {

// In which group of each experiment the player is.
class ABTest : public AbstractTest {
    void CreateTest() override;
    Task<> ShowGroups(Ref<Panel> page);
};

// Shows a picture by its address.
class AddressableAssetTest : public AbstractTest {
    void CreateTest() override;
};

// Sends events, and shows how many still wait for the service.
class AnalyticsTest : public AbstractTest {
public:
    void OnFrame() override;

private:
    void CreateTest() override;
    void ShowAddress();

    Ref<Row> address, waiting;
};

// A record that follows the player; each save counts it up by one.
class CloudStorageTest : public AbstractTest {
    struct Record {
        int count = 0;
        static void Fields(auto& field) { field("count", &Record::count); }
    };

    void CreateTest() override;
    Task<> Save(Ref<Row> row);
    Task<> Load(Ref<Row> row);

    Record data;
};

// Pictures and sounds from the web.
class DownloadsTest : public AbstractTest {
    void CreateTest() override;
    Task<> LoadTexture(Ref<Row> row, std::string path);
    Task<> LoadSound(Ref<Row> row);

    Voice voice;
};

// Meets other players on the match server.
class GameServerTest : public AbstractTest {
    void CreateTest() override;
    Task<> Try(Ref<Row> row, Task<> step);
};

// What the analytics vendor would hear.
class GravityEngineTest : public AbstractTest {
public:
    ~GravityEngineTest() override;

private:
    void CreateTest() override;
};

// What hosts lay over the game, or lock for it.
class HostWidgetsTest : public AbstractTest {
public:
    Ref<SidebarGuide> guide;  // set by the scene

private:
    void CreateTest() override;
};

// Every kind of request, and what becomes of a signature.
class HttpTest : public AbstractTest {
    void CreateTest() override;
    Task<> Ask(Ref<Row> row, std::string method);
    // Without a key the question goes out unsigned.
    Task<> AskSigned(Ref<Row> row, std::string key);
};

// Advertisements of every kind.
class IaaTest : public AbstractTest {
public:
    std::vector<Ref<DebugCanvas::CustomAdPlaceholder>> customAds;  // set by the scene

private:
    void CreateTest() override;
    void ShowVideo(Ref<Row> row);
    static void ShowInterstitial(Ref<Row> row);
    std::string WhatExists() const;
};

// What is told of players whom an advertisement has brought.
class IaaTrackingTest : public AbstractTest {
    void CreateTest() override;
    Task<> Attribute(Ref<Row> row);
};

// Buys something, and lists what was paid and never handed over.
class IapTest : public AbstractTest {
    void CreateTest() override;
    Task<> Purchase(Ref<Row> row);
    Task<> ListPaidOrders(Ref<Panel> page, Ref<Row> row);
};

// What is told of players who pay.
class IapTrackingTest : public AbstractTest {
    void CreateTest() override;
    Task<> Register(Ref<Row> row);
};

// What the host does for the game: sharing, short messages, the clipboard.
class MiscTest : public AbstractTest {
    void CreateTest() override;
    Task<> CountShares(Ref<Row> row);
};

// The clock that players can't move.
class NetworkDateTimeTest : public AbstractTest {
public:
    void OnFrame() override;

private:
    void CreateTest() override;

    Ref<Row> now, utcNow;
};

// The makers' news.
class NoticeTest : public AbstractTest {
public:
    Ref<PopUp> news;  // set by the scene

private:
    void CreateTest() override;
    Task<> Load(Ref<Row> row);
};

// Has the service prepare an order that nobody pays.
class OrderTest : public AbstractTest {
    void CreateTest() override;
    Task<> Create(Ref<Row> row);
};

// The host's own leaderboard.
class RankingTest : public AbstractTest {
    void CreateTest() override;
};

// Asks what a code brings. Nobody gets it here, but the code is used.
class RedeemTest : public AbstractTest {
    void CreateTest() override;
};

// The settings that the service sends to the game.
class RemoteConfigTest : public AbstractTest {
    void CreateTest() override;
    Task<> Load(Ref<Panel> page, Ref<Row> row);
};

// A record with a message of one's own, which follows the player.
class SaveRecordTest : public AbstractTest {
    void CreateTest() override;
    Task<> Save(Ref<Row> row);
    Task<> Load(Ref<Row> row);

    Ref<InputField> message;
    int saves = 0;
};

// Short messages that the host sends to those who want them.
class SubscribeMessageTest : public AbstractTest {
    void CreateTest() override;
};

// Who plays, and on what.
class SystemInfoTest : public AbstractTest {
    void CreateTest() override;
};

}  // namespace Mistvale::Demo
