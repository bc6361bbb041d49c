// What hands do to the things of a screen, however many frames it shows a second.
#include "engine/app/ui_input.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"
#include "engine/ui/input_field.h"
#include "engine/ui/scroll_view.h"
#include "tests/engine/app/hand.h"
#include "tests/engine/object/world.h"

namespace {

class Plate : public Graphic {
    void Build(Mesh& mesh) override { mesh.AddQuad(Area(), {0, 0, 1, 1}, ShownColor()); }
};

class Gestures : public WorldTest {
protected:
    Gestures() {
        Canvas::SetScreenSize({2160, 1080});  // a pixel is a unit
        Input::Start();
        StartUiInput();
        canvas = SceneObject::Create("canvas");
        canvas->Add<UiRect>();
        canvas->Add<Canvas>();
        button = Add({500, 540}, {400, 400}, canvas)->Add<Button>();
        list = Add({1000, 540}, {400, 600}, canvas)->Add<ScrollView>();
        list->content = Add({1000, 540}, {400, 3000}, list->Object())->Get<UiRect>();
        entry = Add({1000, 540}, {400, 3000}, list->content->Object())->Add<Button>();
        field = Add({1500, 540}, {400, 400}, canvas)->Add<InputField>();
        for (const auto& one : {button, entry}) one->onClickNow.Add(one, [this] { ++clicks; });
        list->SetNormalizedPosition({0, 0.5f});
        Frames(1);
    }
    ~Gestures() override { InputField::LetGo(); }

    static Ref<SceneObject> Add(Vec2 pixel, Vec2 size, const Ref<SceneObject>& parent) {
        auto object = SceneObject::Create("thing", parent);
        object->Add<UiRect>()->SetSize(size);
        object->transform.SetPosition(pixel);
        object->Add<Plate>();
        return object;
    }
    static Vec2 MiddleOf(const Ref<UiRect>& thing) { return thing->Place().Position().XY(); }

    // All that has come of it since it was asked last.
    std::string Outcome() {
        std::string seen;
        for (; clicks > 0; --clicks) seen += "click ";
        const float now = list->content->AnchoredPosition().y;
        if (std::abs(now - std::exchange(place, now)) > 20) seen += "moved ";
        if (list->velocity.Length() > 150) seen += "rolls ";
        if (InputField::Focused()) seen += "writes ";
        InputField::LetGo();
        list->velocity = {};
        return seen;
    }

    Ref<SceneObject> canvas;
    Ref<Button> button, entry;
    Ref<ScrollView> list;
    Ref<InputField> field;
    int clicks = 0;
    float place = 0;
};

struct Gesture {
    const char* name;
    void (*play)(Hand& hand, Vec2 thing, double framesPerSecond);
    const char *onButton, *onList, *onField;
};

const Gesture gestures[] = {
    {"a tap", [](Hand& hand, Vec2 thing, double) { hand.Tap(thing); }, "click ", "click ", "writes "},
    {"a tap that trembles",
     [](Hand& hand, Vec2 thing, double) {
         hand.Press(thing);
         hand.Move({0, 7}, 0.05);
         hand.LetGo();
     },
     "click ", "click ", "writes "},
    {"a tap that slips",
     [](Hand& hand, Vec2 thing, double) {
         hand.Press(thing);
         hand.Move({25, 0}, 0.1);
         hand.LetGo();
     },
     "click ", "", "writes "},
    {"a flick that leaves it",
     [](Hand& hand, Vec2 thing, double) {
         hand.Press(thing);
         hand.Move({0, 250}, 0.1);
         hand.LetGo();
     },
     "", "moved rolls ", ""},
    {"a drag that rests",
     [](Hand& hand, Vec2 thing, double) {
         hand.Press(thing);
         hand.Move({0, 120}, 0.4);
         hand.Rest(0.4);
         hand.LetGo();
     },
     "click ", "moved ", "writes "},
    {"there and back",
     [](Hand& hand, Vec2 thing, double) {
         hand.Press(thing);
         hand.Move({0, 120}, 0.3);
         hand.Move({0, -120}, 0.3);
         hand.Rest(0.4);
         hand.LetGo();
     },
     "click ", "", "writes "},
    {"a broad thumb, felt as two",
     [](Hand& hand, Vec2 thing, double framesPerSecond) {
         Hand other(framesPerSecond, 7);
         hand.Press(thing);
         other.Press(thing + Vec2(30, 0));
         hand.Rest(0.1);
         other.LetGo();
         hand.LetGo();
     },
     "click ", "click ", "writes "},
    {"a second finger that joins a drag",
     [](Hand& hand, Vec2 thing, double framesPerSecond) {
         Hand other(framesPerSecond, 7);
         hand.Press(thing);
         hand.Move({0, 60}, 0.3);
         other.Press(thing - Vec2(0, 100));
         other.Move({0, -60}, 0.3);
         hand.Rest(0.4);
         hand.LetGo();
         other.LetGo();
     },
     "click ", "moved ", "writes "},
    {"the wheel within a drag",
     [](Hand& hand, Vec2 thing, double) {
         hand.Press(thing);
         hand.Move({0, 60}, 0.3);
         Input::TellWheel(3);
         hand.Rest(0.4);
         hand.LetGo();
     },
     "click ", "moved ", "writes "},
    {"Escape within a tap",
     [](Hand& hand, Vec2 thing, double) {
         hand.Press(thing);
         hand.Rest(0.1);
         hand.Strike(Key::Escape);
         hand.LetGo();
     },
     "", "", ""},
    {"a window that goes within a tap",
     [](Hand& hand, Vec2 thing, double) {
         hand.Press(thing);
         hand.Rest(0.1);
         hand.LetGo();  // the system says so by itself
         Input::TakeBack();
     },
     "", "", ""},
    {"a window that goes within a drag",
     [](Hand& hand, Vec2 thing, double) {
         hand.Press(thing);
         hand.Move({0, 60}, 0.3);
         hand.Rest(0.2);
         Input::TakeBack();
         hand.Rest(0.2);
         hand.Move({0, 200}, 0.3);  // the button is up, and nobody has heard of it
     },
     "", "moved ", ""},
};

TEST_F(Gestures, MeanTheSameOnEveryScreen) {
    const auto play = [&](const Gesture& gesture, const Ref<UiRect>& thing, double framesPerSecond) {
        SCOPED_TRACE(std::string(gesture.name) + " at " + std::to_string(int(framesPerSecond)) + " frames a second");
        list->SetNormalizedPosition({0, 0.5f});
        Outcome();
        Frames(2, 1);  // nothing of it is a double click
        Hand hand(framesPerSecond);
        gesture.play(hand, MiddleOf(thing), framesPerSecond);
        hand.Rest(2.01 / framesPerSecond);
        return Outcome();
    };
    for (const double framesPerSecond : {120, 60, 30, 15, 8})
        for (const Gesture& gesture : gestures) {
            EXPECT_EQ(play(gesture, button->Get<UiRect>(), framesPerSecond), gesture.onButton) << gesture.name;
            EXPECT_EQ(play(gesture, list->Get<UiRect>(), framesPerSecond), gesture.onList) << gesture.name;
            EXPECT_EQ(play(gesture, field->Get<UiRect>(), framesPerSecond), gesture.onField) << gesture.name;
        }
}

// Whoever stops a list that he has thrown looks at it first. The wheel has brought what the next click means.
TEST_F(Gestures, StopAListThatRolls) {
    for (const bool isThrown : {true, false}) {
        Hand hand(60);
        const Vec2 middle = MiddleOf(list->Get<UiRect>());
        if (isThrown) {
            hand.Press(middle);
            hand.Move({0, -60}, 0.05);
            hand.LetGo();
        } else {
            Input::TellWheel(1);
        }
        hand.Rest(0.3);
        EXPECT_GT(list->velocity.Length(), 150);
        hand.Press(middle);
        hand.Rest(0.05);
        const float stopped = list->content->AnchoredPosition().y;
        hand.Rest(0.1);
        EXPECT_EQ(list->content->AnchoredPosition().y, stopped);
        hand.LetGo();
        hand.Rest(0.1);
        EXPECT_EQ(clicks, isThrown ? 0 : 1);
    }
}

// Whoever closed the shop while it rolled, or under his finger, found it rolling, and his first tap was lost.
TEST_F(Gestures, FindAListAtRestThatWasHidden) {
    for (const bool isHeld : {false, true}) {
        Hand hand(60);
        const Vec2 middle = MiddleOf(list->Get<UiRect>());
        hand.Press(middle);
        hand.Move({0, -60}, 0.05);
        if (!isHeld) hand.LetGo();
        hand.Rest(0.05);
        list->Object()->SetActive(false);
        if (isHeld) hand.Move({0, -60}, 0.05);
        if (isHeld) hand.LetGo();
        hand.Rest(0.3);
        list->Object()->SetActive(true);
        hand.Tap(middle);
        hand.Rest(0.1);
        EXPECT_EQ(Outcome(), "click moved ");
    }
}

// A palm on the touch screen: the mouse clicked with every frame.
TEST_F(Gestures, OfTheMouseGoOnBesideAHandThatRests) {
    Hand palm(60, 3), mouse(60);
    palm.Press({100, 100});
    palm.Rest(0.1);
    mouse.Press(MiddleOf(button->Get<UiRect>()));
    mouse.Rest(0.3);
    mouse.LetGo();
    mouse.Rest(0.1);
    EXPECT_EQ(Outcome(), "click ");
}

// A touch screen tells each tap as another finger, and a thumb as two: the second half hit what lay below.
TEST_F(Gestures, MeanOneButtonWhenTheyAreDouble) {
    const Vec2 middle = MiddleOf(button->Get<UiRect>());
    const auto below = Add(middle, {400, 400}, canvas)->Add<Button>();
    below->Object()->SetSiblingIndex(0);
    below->onClickNow.Add(below, [] { FAIL() << "it has only just come up"; });
    button->onClickNow.Add(below, [this] { button->Object()->SetActive(false); });
    Hand mouse(60), finger(60, 3), next(60, 4), thumb(60, 5);
    for (Hand* second : {&mouse, &next}) {
        button->Object()->SetActive(true);
        thumb.Press(middle + Vec2(30, 0));
        (second == &next ? finger : mouse).Tap(middle);
        thumb.LetGo();
        second->Rest(0.05);
        second->Tap(middle + Vec2(0, 20));
        second->Rest(1);
        EXPECT_EQ(Outcome(), "click ");
    }
}

// The first Escape takes back what a hand is doing, the next one leads out.
TEST_F(Gestures, AreTakenBackByEscapeAlone) {
    Hand hand(60);
    hand.Press(MiddleOf(list->Get<UiRect>()));
    for (const bool isDragging : {true, false}) {
        if (isDragging) hand.Move({0, 60}, 0.2);
        Input::TellKey(Key::Escape, true);
        Frames(1);
        EXPECT_EQ(Input::IsPressed(Key::Escape), !isDragging);
        Input::TellKey(Key::Escape, false);
        Frames(2);
    }
}

// In one slow frame there may be a whole word with its mistakes. Held, the key goes on erasing.
TEST_F(Gestures, WriteAndEraseInTheirOrder) {
    field->limit = 4;
    field->Focus();
    const auto erase = [] { Input::TellKey(Key::Backspace, true); };
    Input::TellTyped("aü");
    erase();
    Input::TellTyped("bcde");  // the last one finds no room
    Frames(1);
    EXPECT_EQ(field->Text(), "abcd");
    for (int repeated = 0; repeated < 3; ++repeated) {
        erase();
        Frames(1);
    }
    EXPECT_EQ(field->Text(), "a");
}

}  // namespace
