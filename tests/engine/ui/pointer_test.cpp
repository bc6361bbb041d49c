// What fingers do to buttons, sliders and lists.
#include <gmock/gmock.h>

#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"
#include "engine/ui/mask.h"
#include "engine/ui/scroll_view.h"
#include "tests/engine/object/world.h"

using testing::ElementsAre;

namespace {

class Plate : public Graphic {
    void Build(Mesh& mesh) override { mesh.AddQuad(Area(), {0, 0, 1, 1}, ShownColor()); }
};

class Fingers : public WorldTest {
protected:
    Fingers() {
        Canvas::SetScreenSize({2160, 1080});
        Pointer::ForgetLastClick();
        canvas = SceneObject::Create("canvas");
        canvas->Add<UiRect>();
        canvas->Add<Canvas>();
    }
    // A plate of this size around a point counted from the screen's middle.
    Ref<SceneObject> Add(const char* name, Vec2 at, Vec2 size, Ref<SceneObject> parent = nullptr) {
        auto object = SceneObject::Create(name, parent ? parent : canvas);
        object->Add<UiRect>()->SetSize(size);
        object->Get<UiRect>()->SetAnchoredPosition(at);
        object->Add<Plate>();
        return object;
    }
    Ref<Button> AddButton(const char* name, Vec2 at, Ref<SceneObject> parent = nullptr) {
        auto button = Add(name, at, {100, 100}, parent)->Add<Button>();
        button->onClickNow.Add(button, [this, text = std::string(name)] { clicks.push_back(text); });
        button->onRefused.Add(button, [this, text = std::string(name)] { clicks.push_back(text + " refused"); });
        return button;
    }
    static Vec2 Screen(Vec2 fromMiddle) { return Canvas::ScreenSize() / 2 + fromMiddle; }
    void Tap(Vec2 at) {
        Frames(1, Pointer::DoubleClickSeconds);
        TapAtOnce(at);
    }
    void TapAtOnce(Vec2 at) {
        for (bool isDown : {false, true, false}) Touch(at, isDown);
    }
    void Touch(Vec2 at, bool isDown) {
        finger.Update(Screen(at), isDown);
        Frames(1);
    }
    std::vector<std::string> TakeClicks() { return std::exchange(clicks, {}); }

    Ref<SceneObject> canvas;
    Pointer finger;
    std::vector<std::string> clicks;
};

TEST_F(Fingers, ReachTheTopmostElementThatCatchesThem) {
    AddButton("below", {0, 0});
    auto above = AddButton("above", {0, 0});
    Tap({0, 0});
    above->Get<Graphic>()->catchesPointer = false;
    Tap({0, 0});
    auto lifted = canvas->Child("below")->Add<Canvas>();
    above->Get<Graphic>()->catchesPointer = true;
    lifted->order = 10;
    Tap({0, 0});
    lifted->overridesOrder = true;
    Tap({0, 0});
    Tap({200, 0});
    EXPECT_THAT(TakeClicks(), ElementsAre("above", "below", "above", "below"));
}

// A closing panel must not be paid a second time while it fades.
TEST_F(Fingers, AreLockedOutByTheGroupsAbove) {
    auto panel = Add("panel", {0, 0}, {500, 500});
    auto group = panel->Add<CanvasGroup>();
    AddButton("behind", {0, 0})->Object()->SetSiblingIndex(0);
    AddButton("pay", {0, 0}, panel);
    group->isInteractable = false;
    Tap({0, 0});
    group->blocksInput = false;
    Tap({0, 0});
    EXPECT_THAT(TakeClicks(), ElementsAre("pay refused", "behind"));
}

TEST_F(Fingers, ClickOnlyWhereTheyPressedAndStayed) {
    AddButton("a", {0, 0});
    Touch({0, 0}, true);
    Touch({200, 0}, true);
    Touch({200, 0}, false);
    Touch({0, 0}, true);
    finger.Cancel();
    Touch({0, 0}, false);
    EXPECT_THAT(TakeClicks(), ElementsAre());
}

// The way back to the menu lay over the settings, which a double click opened.
TEST_F(Fingers, MeanADoubleClickForOneButton) {
    AddButton("settings", {0, 0});
    auto back = AddButton("back", {0, 0});
    TapAtOnce({0, 0});
    TapAtOnce({0, 0});
    EXPECT_THAT(TakeClicks(), ElementsAre("back", "back")) << "who taps fast is not held up";
    back->Object()->SetActive(false);
    TapAtOnce({0, 0});
    EXPECT_THAT(TakeClicks(), ElementsAre());
    Tap({0, 0});
    EXPECT_THAT(TakeClicks(), ElementsAre("settings"));
    AddButton("beside", {100, 0});
    TapAtOnce({100, 0});
    EXPECT_THAT(TakeClicks(), ElementsAre("beside"));

    // The first half may slip, and there may be nothing below but the world.
    for (const bool isAbove : {true, false}) {
        back->Object()->SetActive(true);
        canvas->Child("settings")->SetActive(isAbove);
        Frames(1, Pointer::DoubleClickSeconds);
        Touch({0, 0}, true);
        Touch({30, 0}, true);
        Touch({30, 0}, false);
        back->Object()->SetActive(false);
        TapAtOnce({30, 0});
        EXPECT_THAT(TakeClicks(), ElementsAre("back"));
        EXPECT_FALSE(finger.IsInWorld());
    }
}

// The price of each offer was grey until its window had come.
TEST_F(Fingers, SeeWhatAButtonCanDoFromItsFirstPictureOn) {
    auto window = Add("window", {0, 0}, {500, 500});
    auto group = window->Add<CanvasGroup>();
    auto button = AddButton("pay", {0, 0}, window);
    group->isInteractable = false;
    EXPECT_EQ(button->CurrentState(), Selectable::State::Disabled);
    group->opacity = 0.5f;
    EXPECT_EQ(button->CurrentState(), Selectable::State::Normal);

    window->SetActive(false);
    window->SetActive(true);
    button->isInteractable = false;
    Frames(1);
    EXPECT_EQ(button->picture->ShownColor(), button->tints.disabled);
}

TEST_F(Fingers, MayDestroyTheButtonTheyPress) {
    auto button = AddButton("a", {0, 0});
    button->onClick.Add(button, [object = Ref(button->Object())] { Destroy(object); });
    Tap({0, 0});
    Tap({0, 0});
    EXPECT_FALSE(button);
    EXPECT_THAT(TakeClicks(), ElementsAre());
}

TEST_F(Fingers, PullASlider) {
    auto slider = Add("slider", {0, 0}, {200, 40})->Add<Slider>();
    std::vector<float> values;
    slider->onChanged.Add(slider, [&](float value) { values.push_back(value); });
    slider->maximum = 10;
    slider->isWhole = true;
    Touch({0, 0}, true);
    Touch({61, 300}, true);
    Touch({900, 0}, true);
    Touch({900, 0}, false);
    EXPECT_THAT(values, ElementsAre(5, 8, 10));
}

class Lists : public Fingers {
protected:
    Lists() {
        auto window = Add("window", {0, 0}, {400, 300});
        window->Add<Mask>();
        list = window->Add<ScrollView>();
        list->content = Add("content", {0, -350}, {400, 1000}, window)->Get<UiRect>();
        AddButton("top", {0, 450}, list->content->Object());
        AddButton("low", {0, 0}, list->content->Object());
    }
    Ref<ScrollView> list;
};

TEST_F(Lists, ScrollUnderAFingerThatLandedOnAButton) {
    EXPECT_FLOAT_EQ(list->NormalizedPosition().y, 1);
    Touch({0, 100}, true);
    for (float y = 120; y <= 400; y += 20) Touch({0, y}, true);
    Touch({0, 400}, false);
    EXPECT_THAT(TakeClicks(), ElementsAre());
    float released = list->NormalizedPosition().y;
    EXPECT_NEAR(released, 1 - 300 / 700.f, 0.05f);
    Frames(10);
    EXPECT_LT(list->NormalizedPosition().y, released - 0.05f);  // it glides on
    list->SetNormalizedPosition({0, 1});
    Tap({0, 100});
    EXPECT_THAT(TakeClicks(), ElementsAre("top"));
    Tap({0, 300});  // the button is there, but outside the window
    Tap({0, -350});
    EXPECT_THAT(TakeClicks(), ElementsAre());
}

TEST_F(Lists, SpringBackFromBeyondTheirEnd) {
    Touch({0, 100}, true);
    for (float y = 80; y >= -200; y -= 20) Touch({0, y}, true);
    EXPECT_GT(list->NormalizedPosition().y, 1.05f);
    EXPECT_LT(list->NormalizedPosition().y, 1 + 300 / 700.f);
    Touch({0, -200}, false);
    Frames(64);
    EXPECT_FLOAT_EQ(list->NormalizedPosition().y, 1);
    EXPECT_EQ(list->velocity, Vec2());
}

// However the ends of a scaled list are rounded.
TEST_F(Lists, FollowTheWheelAwayFromTheirEnd) {
    for (float height = 1000; height < 1100; height += 7.3f) {
        list->Place().SetLocalScale(Vec3::One() * (height / 1700));
        list->content->SetSize({list->content->Size().x, height});
        list->SetNormalizedPosition({0, 0});
        Frames(3);
        list->OnWheel(1);
        Frames(20, 0.02);
        EXPECT_GT(list->NormalizedPosition().y, 0.05f) << height;
    }
}

TEST_F(Fingers, FindTheSameScreenAtEverySize) {
    AddButton("a", {0, 0});
    auto corner = Add("corner", {0, 0}, {100, 100})->Get<UiRect>();
    corner->SetAnchors({1, 1}, {1, 1});
    corner->SetPivot({1, 1});
    for (Vec2 size : {Vec2{1600, 1200}, Vec2{1600, 800}, Vec2{2520, 1080}, Vec2{640, 360}}) {
        Canvas::SetScreenSize(size);
        Tap({0, 0});
        EXPECT_NEAR(Distance(corner->WorldCorners()[2], size), 0, 0.01f);
        EXPECT_GE(canvas->Get<UiRect>()->Size().x, 2159.9f);
        EXPECT_GE(canvas->Get<UiRect>()->Size().y, 1079.9f);
    }
    EXPECT_EQ(TakeClicks().size(), 4u);
}

}  // namespace
