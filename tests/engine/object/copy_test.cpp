// Copies of object trees, and the references within and out of them.
#include <gmock/gmock.h>

#include <map>

#include "tests/engine/object/world.h"

using testing::ElementsAre;

namespace {

// Not a component itself, so a reference to it must be carried over through the object behind it.
struct INamed {
    virtual ~INamed() = default;
    virtual std::string Name() const = 0;
};

// Holds references in the forms a copy has to follow: direct, through an interface, in a list, in
// a map and as the target of a wiring.
class Soldier : public Component, public INamed {
public:
    std::string Name() const override { return Object()->name; }
    void Salute() { ++salutes; }

    int health = 100, salutes = 0;
    Ref<Soldier> friendOfMine;
    Ref<INamed> asInterface;
    std::vector<Ref<SceneObject>> gear;
    std::map<int, Ref<Soldier>> byRank;
    Event<> onHit;
    Wiring<> onOrder;
    RoutineHandle walk;
};

using Copy = WorldTest;

TEST_F(Copy, ReferencesLandOnTheCopysOwnMembers) {
    auto root = SceneObject::CreateTemplate("squad");
    auto outside = SceneObject::Create("outside")->Add<Soldier>();
    auto first = SceneObject::Create("first", root)->Add<Soldier>();
    auto second = SceneObject::Create("second", root)->Add<Soldier>();
    first->friendOfMine = second;
    // Points out of the squad, so the copy must keep this reference as it is.
    second->friendOfMine = outside;
    first->asInterface = second;
    // The root is among its own descendants' references and has to be replaced as well.
    first->gear = {Ref(second->Object()), root};
    first->byRank[3] = second;
    first->onOrder.Add(second, &Soldier::Salute);
    first->onHit.Add(second, &Soldier::Salute);
    first->health = 40;

    auto copy = Instantiate(root);
    auto copiedFirst = copy->Child("first")->Get<Soldier>(), copiedSecond = copy->Child("second")->Get<Soldier>();
    EXPECT_EQ(copiedFirst->friendOfMine, copiedSecond);
    EXPECT_EQ(copiedSecond->friendOfMine, outside);
    EXPECT_EQ(copiedFirst->asInterface.Get(), copiedSecond.Get());
    EXPECT_EQ(copiedFirst->asInterface->Name(), "second");
    EXPECT_THAT(copiedFirst->gear, ElementsAre(copy->Child("second"), copy));
    EXPECT_EQ(copiedFirst->byRank[3], copiedSecond);
    EXPECT_EQ(copiedFirst->health, 40);

    copiedFirst->onOrder();  // wired in the template
    copiedFirst->onHit();    // listened to in the original's life only
    // One salute, from onOrder: a Wiring is copied and aimed at the copied soldier, while an Event
    // starts without listeners. With both copied there would be two.
    EXPECT_EQ(copiedSecond->salutes, 1);
    EXPECT_EQ(second->salutes, 0);
}

TEST_F(Copy, OfALivingObjectTakesItsStateAndBeginsAnew) {
    class Walker : public Component {
    public:
        void OnEnabled() override { ++enabled; }
        Routine Walk() {
            for (;;) {
                ++steps;
                co_await NextFrame();
            }
        }
        int steps = 0, enabled = 0;
        RoutineHandle walk;
    };
    auto walker = SceneObject::Create("walker")->Add<Walker>();
    // Start runs the routine up to its first wait, so steps is 1 before a frame passes and 4 after
    // three frames.
    walker->walk = walker->Start(walker->Walk());
    Frames(3);
    auto copy = Instantiate(walker);
    EXPECT_EQ(copy->steps, 4);
    // The original's count of 1 is copied along, then the copy is enabled itself.
    EXPECT_EQ(copy->enabled, 2);
    EXPECT_FALSE(copy->walk.IsRunning());
    Frames(1);
    // State is copied but running routines are not, so only the original goes on counting.
    EXPECT_EQ(copy->steps, 4);
    EXPECT_EQ(walker->steps, 5);
    EXPECT_TRUE(walker->walk.IsRunning());
}

TEST_F(Copy, OfSomethingThatCannotBeCopiedLeavesNothingBehind) {
    class Unique : public Component {
    public:
        // A unique_ptr cannot be copied, and so neither can the component.
        std::unique_ptr<int> treasure;
    };
    auto original = SceneObject::Create("original");
    // Added before the component that fails, so a half-made copy could already hold a soldier; the
    // counts below show that none is left over.
    original->Add<Soldier>();
    original->Add<Unique>();
    EXPECT_THROW(Instantiate(original), std::logic_error);
    EXPECT_EQ(Scene::Active().Roots().size(), 1u);
    EXPECT_EQ(SceneObject::FindAll<Soldier>().size(), 1u);
}

TEST_F(Copy, KeepsTheLocalOrTheWorldPlaceAsAsked) {
    auto parent = SceneObject::Create("parent");
    parent->transform.SetPosition({10, 0});
    parent->transform.SetAngle(90);
    // Turned, stretched and mirrored, so a world place is kept only if all of this is undone in
    // the local values.
    parent->transform.SetLocalScale({-2, 2, 1});
    auto original = SceneObject::Create("original");
    original->transform.SetPosition({1, 2});
    original->transform.SetAngle(30);

    // Without a third argument the local numbers stay as they are, and the copy stands elsewhere
    // in the world.
    auto local = Instantiate(original, parent);
    EXPECT_EQ(local->transform.LocalPosition(), Vec3(1, 2));
    auto world = Instantiate(original, parent, SceneObject::Keep::WorldPlace);
    EXPECT_NEAR(Distance(world->transform.Position(), {1, 2}), 0, 1e-4);
    EXPECT_NEAR(world->transform.Angle(), 30, 1e-3);
}

}  // namespace
