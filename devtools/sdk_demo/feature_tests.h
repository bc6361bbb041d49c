#pragma once
#include "devtools/sdk_demo/abstract_test.h"

class PopUp;

// The pages of the SDK's demo, a class each.
namespace Mistvale::Demo {

// In which group of each experiment the player is.
class ABTest : public AbstractTest {
    void CreateTest() override;
    Task<> ShowGroups(Ref<Panel> page);
};

// Sends events, and shows how many still wait for the service.
class AnalyticsTest : public AbstractTest {
public:
    void OnFrame() override;

private:
    void CreateTest() override;

    Ref<Row> waiting;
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

// Every kind of request, and what becomes of a signature.
class HttpTest : public AbstractTest {
    void CreateTest() override;
    Task<> Ask(Ref<Row> row, std::string method);
    // Without a key the question goes out unsigned.
    Task<> AskSigned(Ref<Row> row, std::string key);
};

// Videos for rewards.
class IaaTest : public AbstractTest {
    void CreateTest() override;
    void ShowVideo(Ref<Row> row);
};

// Buys something, and lists what was paid and never handed over.
class IapTest : public AbstractTest {
    void CreateTest() override;
    static void Purchase(Ref<Row> row);
    static void ListPaidOrders(Ref<Panel> page, Ref<Row> row);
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

// Asks what a code brings. Nobody gets it here, but the code is used.
class RedeemTest : public AbstractTest {
    void CreateTest() override;
};

// The settings that the service sends to the game.
class RemoteConfigTest : public AbstractTest {
    void CreateTest() override;
    Task<> Load(Ref<Panel> page, Ref<Row> row);
};

// Who plays, and on what.
class SystemInfoTest : public AbstractTest {
    void CreateTest() override;
};

}  // namespace Mistvale::Demo
