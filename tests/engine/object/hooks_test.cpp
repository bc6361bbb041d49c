// The order in which a scene's objects wake, act and end.
#include <gmock/gmock.h>

#include "tests/engine/object/world.h"

using testing::ElementsAre;

namespace {

std::vector<std::string> diary;

// Writes down every hook that is called, behind its object's name.
class Witness : public Component {
public:
    void OnWoken() override { Note("woken"); }
    void OnEnabled() override { Note("enabled"); }
    void OnStarted() override { Note("started"); }
    void OnPhysicsStep() override { Note("step"); }
    void OnFrame() override { Note("frame"); }
    void OnLateFrame() override { Note("late"); }
    void OnDisabled() override { Note("disabled"); }
    void OnDestroyed() override { Note("destroyed"); }

private:
    void Note(const char* what) { diary.push_back(Object()->name + " " + what); }
};

class Hooks : public WorldTest {
protected:
    Hooks() { diary.clear(); }
    static std::vector<std::string> TakeDiary() { return std::exchange(diary, {}); }
};

TEST_F(Hooks, FollowTheLifeOfAnObject) {
    auto object = SceneObject::Create("a");
    object->Add<Witness>();
    EXPECT_THAT(TakeDiary(), ElementsAre("a woken", "a enabled"));
    Frames(1, 0.02);
    EXPECT_THAT(TakeDiary(), ElementsAre("a started", "a frame", "a late"));
    Frames(1, 0.02);
    EXPECT_THAT(TakeDiary(), ElementsAre("a step", "a frame", "a late"));
    object->SetActive(false);
    Frames(1);
    object->SetActive(true);
    EXPECT_THAT(TakeDiary(), ElementsAre("a disabled", "a enabled"));
    Destroy(object);
    EXPECT_THAT(TakeDiary(), ElementsAre("a disabled", "a destroyed"));
    Frames(1);
    EXPECT_THAT(TakeDiary(), ElementsAre());
}

TEST_F(Hooks, AnInactiveObjectWakesWhenItIsFirstActivated) {
    auto parent = SceneObject::Create("parent");
    parent->SetActive(false);
    auto child = SceneObject::Create("child", parent);
    child->Add<Witness>();
    Frames(1);
    EXPECT_THAT(TakeDiary(), ElementsAre());
    parent->SetActive(true);
    EXPECT_THAT(TakeDiary(), ElementsAre("child woken", "child enabled"));
}

// The old scene must be over before the new one begins, or the controllers of both would
// meet. It ends after its last picture, so that no picture lacks it. The next one begins after
// another picture, and starts with the frame behind that. A scene is whole before its first hook
// runs.
TEST_F(Hooks, OfTheOldSceneEndBeforeTheNewOneWakes) {
    class SeesAll : public Component {
    public:
        void OnWoken() override { diary.push_back(SceneObject::Find<Witness>() ? "sees" : "misses"); }
    };
    class Impatient : public Component {
    public:
        std::shared_ptr<SceneLoading> loading;
        void OnFrame() override { loading->isActivationAllowed = true; }
    };
    static bool areDefined = false;
    if (!std::exchange(areDefined, true)) {
        Scene::Define("first", {[] { SceneObject::Create("old")->Add<Witness>(); }});
        Scene::Define("second", {[] { SceneObject::Create("early")->Add<SeesAll>(); },
                                 [] { SceneObject::Create("new")->Add<Witness>(); }});
    }
    Scene::Load("first");
    Frames(1, 0.001);
    auto kept = SceneObject::Create("kept");
    kept->Add<Witness>();
    Scene::KeepThroughLoads(kept);
    TakeDiary();

    auto loading = Scene::Load("second");
    loading->isActivationAllowed = false;
    Frames(5, 0.001);
    EXPECT_FLOAT_EQ(loading->progress, 0.9f);
    EXPECT_FALSE(loading->isDone);
    TakeDiary();
    SceneObject::Create("impatient")->Add<Impatient>()->loading = loading;
    Frames(1, 0.001);
    EXPECT_FALSE(loading->isDone);
    EXPECT_THAT(TakeDiary(),
                ElementsAre("old frame", "kept frame", "old late", "kept late", "old disabled", "old destroyed"));
    Frames(1, 0.001);
    EXPECT_TRUE(loading->isDone);
    EXPECT_THAT(TakeDiary(), ElementsAre("kept frame", "kept late", "sees", "new woken", "new enabled"));
    Frames(1, 0.001);
    EXPECT_THAT(TakeDiary(), ElementsAre("new started", "kept frame", "new frame", "kept late", "new late"));
}

TEST_F(Hooks, OneThatThrowsDoesNotStopTheOthers) {
    class Broken : public Component {
    public:
        void OnFrame() override { throw std::runtime_error("broken"); }
    };
    SceneObject::Create("a")->Add<Broken>();
    SceneObject::Create("b")->Add<Witness>();
    Frames(1, 0.001);
    EXPECT_THAT(TakeDiary(), ElementsAre("b woken", "b enabled", "b started", "b frame", "b late"));
    EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("broken")));
}

class Rig : public Component {
public:
    static constexpr int LateFrameOrder = 20;
    void OnLateFrame() override { diary.push_back("rig"); }
};
class Camera : public Component {
public:
    static constexpr int LateFrameOrder = 10;
    void OnLateFrame() override { diary.push_back("camera"); }
};

TEST_F(Hooks, LateFramesRunInTheirDeclaredOrder) {
    auto object = SceneObject::Create("a");
    object->Add<Rig>();
    object->Add<Camera>();
    Frames(1);
    EXPECT_THAT(TakeDiary(), ElementsAre("camera", "rig"));
}

// Castles are torn down and rebuilt within one frame, also from the hooks of their parts.
TEST_F(Hooks, MayDestroyAnythingEvenTheirOwnObject) {
    class Reckless : public Component {
    public:
        void OnFrame() override {
            Ref<SceneObject> self = Object();
            Destroy(Ref<SceneObject>(self->Parent()));
            EXPECT_FALSE(self);
            EXPECT_EQ(Object(), nullptr);
            alive = 0;  // the memory is still there
        }
        int alive = 1;
    };
    auto parent = SceneObject::Create("parent");
    parent->Add<Witness>();
    SceneObject::Create("child", parent)->Add<Reckless>();
    Frames(2);
    EXPECT_FALSE(parent);
    EXPECT_FALSE(SceneObject::Find<Witness>());
    EXPECT_TRUE(Scene::Active().Roots().empty());
}

TEST_F(Hooks, EndWithAChildThatItsParentTakesAlong) {
    class Jealous : public Component {
        void OnDisabled() override { Destroy(Object()->Child("child")); }
    };
    auto parent = SceneObject::Create("parent");
    parent->Add<Jealous>();
    SceneObject::Create("child", parent)->Add<Witness>();
    Frames(1);
    TakeDiary();
    parent->SetActive(false);
    EXPECT_THAT(TakeDiary(), ElementsAre("child disabled", "child destroyed"));
    Frames(1);
    EXPECT_THAT(TakeDiary(), ElementsAre());
}

TEST_F(Hooks, RunOnScreenTimeInPartsAtHighSpeed) {
    class Stopwatch : public Component {
    public:
        void OnFrame() override { total += Time::Delta(), longest = std::max(longest, Time::Delta()); }
        float total = 0, longest = 0;
    };
    auto watch = SceneObject::Create("a")->Add<Stopwatch>();
    Time::SetScale(7);
    Frames(60, 1 / 60.);
    EXPECT_NEAR(watch->total, 7, 0.001);
    EXPECT_LE(watch->longest, 0.05f);
    Time::SetScale(1);
    watch->total = 0;
    Frames(1, 3);  // the machine was busy for three seconds
    EXPECT_FLOAT_EQ(watch->total, 0.05f);
    EXPECT_NEAR(Time::UnscaledNow(), 4, 0.001);
    watch->total = 0;
    Frames(10, 0.1);  // it is always busy
    EXPECT_NEAR(watch->total, 1, 0.001);
    EXPECT_LE(watch->longest, 0.05f);
}

TEST_F(Hooks, SeeASleepAsOneFrameAtAnySpeed) {
    class Sleeper : public Component {
    public:
        void OnFrame() override { longest = std::max(longest, Time::UnscaledDelta()); }
        float longest = 0;
    };
    auto sleeper = SceneObject::Create("a")->Add<Sleeper>();
    Time::SetScale(2);
    Frames(1, 3 * 86400);
    EXPECT_FLOAT_EQ(sleeper->longest, 3 * 86400);
}

}  // namespace
