#include "engine/object/event.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

std::vector<std::string> calls;

struct Listener : Referable {
    explicit Listener(std::string name) : name(std::move(name)) {}
    void Hear(int value) { calls.push_back(name + std::to_string(value)); }
    std::string name;
};

class Events : public testing::Test {
protected:
    Events() { calls.clear(); }
    static std::vector<std::string> TakeCalls() { return std::exchange(calls, {}); }
    Event<int> event;
    Listener a{"a"}, b{"b"};
};

TEST_F(Events, CallInOrderOfAddingUntilTheListenerLeavesOrDies) {
    event.Add(&b, &Listener::Hear);
    event.Add(&a, &Listener::Hear);
    {
        Listener shortLived("c");
        event.Add(&shortLived, &Listener::Hear);
        event(1);
    }
    event(2);
    event.Remove(&b, &Listener::Hear);
    event(3);
    event.RemoveAllOf(&a);
    event(4);
    EXPECT_THAT(TakeCalls(), ElementsAre("b1", "a1", "c1", "b2", "a2", "a3"));
    EXPECT_TRUE(event.IsEmpty());
}

// One call goes to those who listened when it began, whatever they do meanwhile.
TEST_F(Events, MayChangeAndBeRaisedAgainWhileTheyAreRaised) {
    event.Add(&a, [&](int value) {
        calls.push_back("first" + std::to_string(value));
        event.RemoveAllOf(&a);
        event.Add(&b, &Listener::Hear);
        if (value < 3) event(value + 1);
    });
    event.Add(&b, &Listener::Hear);
    event(1);
    EXPECT_THAT(TakeCalls(), ElementsAre("first1", "b2", "b2", "b1"));
}

TEST_F(Events, SkipListenersThatDieMeanwhile) {
    auto doomed = std::make_unique<Listener>("doomed");
    event.Add(&a, [&](int) { doomed = nullptr; });
    event.Add(doomed.get(), &Listener::Hear);
    event(1);
    EXPECT_THAT(TakeCalls(), ElementsAre());
}

}  // namespace
