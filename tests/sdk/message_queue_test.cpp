// A queue that outlives the game, and gives up in time.
#include <gmock/gmock.h>

#include <climits>

#include "engine/base/class_state.h"
#include "engine/data/preferences.h"
#include "sdk/analytics/remote_message_queue.h"
#include "tests/engine/data/player_folder.h"
#include "tests/engine/object/world.h"

using Mistvale::RemoteMessageQueue;
using testing::ElementsAre;

namespace {

class Queue : public WorldTest {
protected:
    Queue() { StartGame(); }
    ~Queue() override {
        Frame::Reset();
        Preferences::CloseDevice();
        RestartProcess();
    }
    void StartGame(bool isPersisted = true) {
        if (queue) Destroy(queue->Object());
        Frames(1);
        RestartProcess();
        queue = SceneObject::Create("Queue")->Add<RemoteMessageQueue>();
        queue->isPersisted = isPersisted;
        queue->Open("mail", [this](std::string message) { return Send(this, message); });
    }
    static Task<bool> Send(Queue* test, std::string message) {
        test->tried.push_back(message);
        co_await NextFrame();
        co_return message != test->refused;
    }
    void Write(int count) {
        for (int i = 0; i < count; ++i) queue->Enqueue(std::to_string(i), 0);
    }

    Ref<RemoteMessageQueue> queue;
    std::vector<std::string> tried;
    std::string refused;

private:
    PlayerFolder folder;
};

TEST_F(Queue, SendsInOrderWhatWaitedForTheNextStart) {
    queue->minLevel = 5;
    queue->Enqueue("a", 5);
    queue->Enqueue("unimportant", 4);
    queue->Enqueue("b", 1000);
    Frames(10);
    EXPECT_TRUE(tried.empty());
    StartGame();
    queue->StartSending();
    queue->Enqueue("c", 0);
    Frames(60);
    EXPECT_THAT(tried, ElementsAre("a", "b", "c"));
    EXPECT_EQ(queue->Waiting(), 0);
    EXPECT_EQ(Preferences::Device().GetInt("MQ.mail.Idx"), 0);
    EXPECT_FALSE(Preferences::Device().Has("MQ.mail.0"));
}

TEST_F(Queue, RestsAfterTooManyFailuresAndGivesAMessageUpInTheEnd) {
    refused = "0";
    Write(2);
    queue->StartSending();
    Frames(64 * 40);
    EXPECT_EQ(tried.size(), 21u);
    queue->Enqueue("2", 0);
    Frames(64);
    EXPECT_EQ(tried.size(), 21u) << "it rests until the next start";
    for (int start = 0; start < 4; ++start) {
        StartGame();
        queue->StartSending();
        Frames(64 * 40);
    }
    EXPECT_EQ(std::ranges::count(tried, "0"), RemoteMessageQueue::MaxTries);
    EXPECT_EQ(queue->Waiting(), 0);
    EXPECT_EQ(tried.back(), "2");
}

TEST_F(Queue, LetsTheOldestGoWhenItIsFull) {
    Write(RemoteMessageQueue::MaxStored + 2);
    EXPECT_EQ(queue->Waiting(), RemoteMessageQueue::MaxStored);
    queue->StartSending();
    EXPECT_THAT(tried, ElementsAre("2"));
    // Also the one that is on its way.
    queue->Enqueue("new", 0);
    Frames(20);
    EXPECT_THAT(tried, ElementsAre("2", "3"));
}

TEST_F(Queue, BeginsAnewWhereItsPlacesMakeNoSense) {
    for (auto [first, next] : {std::pair{0, INT_MAX}, {INT_MIN, INT_MAX}, {7, 3}, {INT_MAX, INT_MAX}}) {
        Preferences::Device().SetInt("MQ.mail.StartIdx", first);
        Preferences::Device().SetInt("MQ.mail.Idx", next);
        StartGame();
        tried.clear();
        queue->StartSending();
        Write(2);
        Frames(60);
        EXPECT_THAT(tried, ElementsAre("0", "1")) << first << " to " << next;
    }
}

TEST_F(Queue, ForgetsWhatItWasNotToKeep) {
    Write(1);
    auto passing = SceneObject::Create("Passing")->Add<RemoteMessageQueue>();
    passing->isPersisted = false;
    passing->Open("passing", [this](std::string message) { return Send(this, message); });
    passing->Enqueue("now", 0);
    passing->Enqueue("or never", 0);
    EXPECT_FALSE(Preferences::Device().Has("MQ.passing.0"));
    passing->StartSending();
    Frames(40);
    EXPECT_THAT(tried, ElementsAre("now", "or never"));
    EXPECT_EQ(queue->Waiting(), 1);
}

TEST_F(Queue, LeavesWhatOtherStartsKeepWhenItKeepsNothing) {
    Write(2);
    StartGame(false);
    for (const char* message : {"now", "refused"}) queue->Enqueue(message, 0);
    refused = "refused";
    queue->StartSending();
    Frames(120);
    EXPECT_FALSE(Preferences::Device().Has("MQ.mail.Tries"));
    tried.clear();
    StartGame();
    queue->StartSending();
    Frames(60);
    EXPECT_THAT(tried, ElementsAre("0", "1"));
}

TEST_F(Queue, KeepsItsIdToItself) {
    auto second = SceneObject::Create("Second")->Add<RemoteMessageQueue>();
    EXPECT_THROW(second->Open("mail", {}), std::logic_error);
}

}  // namespace
