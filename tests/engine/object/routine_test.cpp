// Routines, tasks and delayed calls: when they go on, and with what they end.
#include <gmock/gmock.h>

#include "engine/object/task.h"
#include "tests/engine/object/world.h"

using testing::ElementsAre;

namespace {

std::vector<std::string> diary;

// Like a guard that unlocks the screen again: says when it is released.
struct Guard {
    explicit Guard(std::string name) : name(std::move(name)) {}
    ~Guard() { diary.push_back(name + " released"); }
    std::string name;
};

class Actor : public Component {
public:
    template <class Pause>
    Routine Hold(std::function<Pause()> pause) {
        Guard guard("hold");
        co_await pause();
        diary.push_back("went on");
    }
    Routine Inner() {
        Guard guard("inner");
        diary.push_back("inner begins");
        co_await Seconds(1);
        diary.push_back("inner ends");
    }
    Routine Outer() {
        Guard guard("outer");
        co_await Inner();
        diary.push_back("outer ends");
    }
    Routine Fail() {
        co_await NextFrame();
        throw std::runtime_error("misfire");
    }
    Routine Catch() {
        try {
            co_await Fail();
        } catch (const std::runtime_error& e) {
            diary.push_back(std::string("caught ") + e.what());
        }
    }
    Task<int> Answer(double seconds) {
        Guard guard("answer");
        if (seconds > 0) co_await Seconds(seconds);
        co_return 42;
    }
    Task<> Ask(Ref<Actor> other, double seconds) {
        Guard guard("ask");
        int answer = co_await other->Answer(seconds);
        diary.push_back("answer " + std::to_string(answer));
    }
    Task<> Misfire() {
        co_await NextFrame();
        throw std::runtime_error("misfire");
    }
};

class Routines : public WorldTest {
protected:
    Routines() { diary.clear(); }
    static std::vector<std::string> TakeDiary() { return std::exchange(diary, {}); }
    Ref<Actor> actor = SceneObject::Create("actor")->Add<Actor>();
};

TEST_F(Routines, EndWithTheirOwnerInEveryKindOfWait) {
    using Begin = std::function<RoutineHandle(Actor&)>;
    std::vector<Begin> waits = {
        [](Actor& a) { return a.Start(a.Hold<NextFrame>([] { return NextFrame(); })); },
        [](Actor& a) { return a.Start(a.Hold<EndOfFrame>([] { return EndOfFrame(); })); },
        [](Actor& a) { return a.Start(a.Hold<NextPhysicsStep>([] { return NextPhysicsStep(); })); },
        [](Actor& a) { return a.Start(a.Hold<Seconds>([] { return Seconds(0.01); })); },
        [](Actor& a) { return a.Start(a.Hold<RealSeconds>([] { return RealSeconds(0.01); })); },
        [](Actor& a) { return a.Start(a.Hold<Until>([] { return Until([n = 0]() mutable { return ++n > 1; }); })); },
    };
    std::vector<std::function<void(Ref<Actor>, RoutineHandle&)>> ends = {
        [](Ref<Actor> a, RoutineHandle&) { a->Object()->SetActive(false); },
        [](Ref<Actor> a, RoutineHandle&) { Destroy(Ref<SceneObject>(a->Object())); },
        [](Ref<Actor>, RoutineHandle& handle) { handle.Stop(); },
    };
    for (auto& begin : waits) {
        for (auto& end : ends) {
            auto owner = SceneObject::Create("owner")->Add<Actor>();
            RoutineHandle handle = begin(*owner);
            EXPECT_TRUE(handle.IsRunning());
            end(owner, handle);
            EXPECT_FALSE(handle.IsRunning());
            EXPECT_THAT(TakeDiary(), ElementsAre("hold released"));
            Frames(3, 0.05);
            EXPECT_THAT(TakeDiary(), ElementsAre());
        }
        begin(*actor);
        Frames(3, 0.05);
        EXPECT_THAT(TakeDiary(), ElementsAre("went on", "hold released"));
    }
}

TEST_F(Routines, RunAtOnceToTheirFirstWaitAndContinueWhatAwaitsThem) {
    actor->Start(actor->Outer());
    EXPECT_THAT(TakeDiary(), ElementsAre("inner begins"));
    Time::SetScale(0);
    Frames(100, 0.05);
    EXPECT_THAT(TakeDiary(), ElementsAre());
    Time::SetScale(1);
    Frames(20, 0.05);
    EXPECT_THAT(TakeDiary(), ElementsAre("inner ends", "inner released", "outer ends", "outer released"));

    actor->Start(actor->Outer()).Stop();
    EXPECT_THAT(TakeDiary(), ElementsAre("inner begins", "inner released", "outer released"));
}

TEST_F(Routines, HandTheirFailuresToWhoeverAwaitsThemOrToTheLog) {
    actor->Start(actor->Catch());
    Frames(1);
    EXPECT_THAT(TakeDiary(), ElementsAre("caught misfire"));
    actor->Start(actor->Fail());
    Frames(1);
    EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("misfire")));
    actor->Misfire();
    Frames(1);
    EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("misfire")));
    actor->Object()->SetActive(false);
    actor->Start(actor->Inner());
    EXPECT_THAT(TakeDiary(), ElementsAre());
    EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("inactive")));
}

TEST_F(Routines, GoOnInTheOrderInWhichTheirWaitsBegan) {
    class Voice : public Component {
    public:
        Routine Speak(std::string name) {
            for (int i = 0; i < 2; ++i) {
                co_await NextFrame();
                diary.push_back(name);
            }
        }
    };
    auto voice = actor->Object()->Add<Voice>();
    for (auto name : {"a", "b", "c"}) voice->Start(voice->Speak(name));
    Frames(2);
    EXPECT_THAT(TakeDiary(), ElementsAre("a", "b", "c", "a", "b", "c"));
}

TEST_F(Routines, MayDestroyTheirOwnObjectWhileTheyRun) {
    class Suicidal : public Component {
    public:
        Routine Run() {
            Guard guard("suicidal");
            co_await NextFrame();
            Destroy(Ref<SceneObject>(Object()));
            diary.push_back("still running");
            co_await NextFrame();
            diary.push_back("never");
        }
    };
    auto component = SceneObject::Create("a")->Add<Suicidal>();
    component->Start(component->Run());
    Frames(3);
    EXPECT_THAT(TakeDiary(), ElementsAre("still running", "suicidal released"));
}

TEST_F(Routines, TasksAnswerAtOnceOrLaterAndGoOnWhileHidden) {
    auto other = SceneObject::Create("other")->Add<Actor>();
    actor->Ask(other, 0);
    EXPECT_THAT(TakeDiary(), ElementsAre("answer released", "answer 42", "ask released"));
    actor->Ask(other, 0.1);
    actor->Object()->SetActive(false);
    other->Object()->SetActive(false);
    Frames(4, 0.05);
    EXPECT_THAT(TakeDiary(), ElementsAre("answer released", "answer 42", "ask released"));
}

TEST_F(Routines, TasksEndWithTheirOwnerAndTellWhoeverAwaitsThem) {
    auto other = SceneObject::Create("other")->Add<Actor>();
    actor->Ask(other, 1);
    Destroy(Ref<SceneObject>(other->Object()));
    EXPECT_THAT(TakeDiary(), ElementsAre("answer released", "ask released"));
    Frames(2);

    other = SceneObject::Create("other")->Add<Actor>();
    actor->Ask(other, 0.1);
    Destroy(Ref<SceneObject>(actor->Object()));
    EXPECT_THAT(TakeDiary(), ElementsAre("ask released"));
    Frames(4, 0.05);
    EXPECT_THAT(TakeDiary(), ElementsAre("answer released"));
}

TEST_F(Routines, DelayedCallsEndOnlyWithTheirOwner) {
    actor->After(0.1, [] { diary.push_back("game"); });
    actor->AfterReal(0.1, [] { diary.push_back("real"); });
    auto stopped = actor->After(0.1, [] { diary.push_back("stopped"); });
    stopped.Stop();
    actor->Object()->SetActive(false);
    Time::SetScale(0);
    Frames(4, 0.05);
    EXPECT_THAT(TakeDiary(), ElementsAre("real"));
    Time::SetScale(1);
    Frames(4, 0.05);
    EXPECT_THAT(TakeDiary(), ElementsAre("game"));
    actor->After(0.1, [] { diary.push_back("never"); });
    Destroy(Ref<SceneObject>(actor->Object()));
    Frames(4, 0.05);
    EXPECT_THAT(TakeDiary(), ElementsAre());
}

}  // namespace
