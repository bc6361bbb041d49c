// Every widget in its states on one sheet, and texts in three scripts on another: to be
// looked at, and played with.
#include <gmock/gmock.h>

#include "engine/draw/camera.h"
#include "engine/ui/ui_particles.h"
#include "scenes/kit/window.h"
#include "tests/scenes/player.h"

namespace {

class Widgets : public PlayerTest {
protected:
    Widgets() { SceneObject::Create("Camera")->Add<Camera>()->background = Color::Hex(0x5D7FB8); }
    Ui screen = Ui::Screen("Widgets");
};

TEST_F(Widgets, AWindowIsLeftByATapBesideItUnlessItMustBeAnswered) {
    const Vec2 onIt{0, 0}, beside{-600, 0};
    auto [window, popUp] = AddPopUp(screen, "Gift", {600, 400});
    popUp->Open();
    Play(0.5);
    popUp->SetCloseButton(false);
    Tap(beside);
    EXPECT_TRUE(popUp->isOpen);
    popUp->SetCloseButton(true);
    Tap(onIt);
    EXPECT_TRUE(popUp->isOpen);
    Tap(beside);
    EXPECT_FALSE(popUp->isOpen);
}

TEST_F(Widgets, ABarLeavesTapsToTheButtonThatItLiesOn) {
    int taps = 0;
    auto button = screen.Button("", Look::Primary).Size(600, 300);
    button->onClick.Add(Ref<Button>(button), [&taps] { ++taps; });
    button.Bar();
    Tap({});
    EXPECT_EQ(taps, 1);
}

TEST_F(Widgets, ShowTheirStates) {
    const std::pair<Look, const char*> looks[] = {{Look::Primary, "Play"},    {Look::Secondary, "More"},
                                                  {Look::Danger, "Delete"},   {Look::Price, "1,250"},
                                                  {Look::Special, "Special"}, {Look::Off, "Later"}};
    float x = -880;
    std::vector<Ref<Button>> buttons;
    for (auto [look, text] : looks) {
        buttons.push_back(screen.Button(text, look).At(x, 430).Size(330, 128));
        screen.Button(text, look).At(x, 285).Size(330, 128)->isInteractable = false;
        x += 352;
    }
    screen.Picture("icons/coin").Size(70, 70).At(-60 - 880 + 352 * 3 - 60, 436).Untouchable();

    auto panel = screen.Panel("Panel").Size(620, 480).At(-740, -60);
    panel.Title("Panel");
    panel.Panel("Inset", Look::Inset).Fill(40, 40, 40, 130).Text("Inset", 40);
    auto card = screen.Panel("Card", Look::Card).Size(420, 480).At(-200, -60);
    card.Picture("icons/castle").Size(200, 200).At(0, 80);
    auto name = card.Text("Old Keep", 50).At(0, -70);
    name->SetOutline(0, {});
    name->SetShadow({}, Color::Clear());
    name.Colour(Palette::Ink);
    card.Button("Choose", Look::Primary).At(0, -170).Size(300, 110);

    auto music = screen.Switch().At(130, 130);
    auto sound = screen.Switch().At(310, 130);
    sound->SetQuietly(true);
    auto bar = screen.Bar().At(330, 20).Size(560, 64);
    bar->SetQuietly(0.65f);
    auto knob = screen.Knob().At(330, -90).Size(560, 64);
    knob->SetQuietly(0.3f);
    auto input = screen.Input("Your name").At(330, -220).Size(560, 110);
    input->limit = 15;
    auto dial = screen.Picture("icons/clock").At(560, 130).Size(110, 110);
    dial->SetMode(ImageView::Mode::FilledRound);
    dial->SetFill(0.7f);

    auto list = screen.List({360, 480}).At(850, -60);
    Ui entries(list->content->Object());
    for (const char* icon : {"gem", "wood", "wildcard", "trophy", "star", "chest"}) {
        auto row = entries.Panel(icon, Look::TabOff).Size(310, 120);
        row.Picture(std::string("icons/") + icon).Size(84, 84).At(-90, 4).Untouchable();
        row.Text("x 25", 44).At(40, 4).Size(160, 60);
    }
    auto choice = screen.Choice({"English", "中文", "עברית"}).At(-740, -420);
    auto flight = screen.Box("Flight").At(-200, -420).Size(60, 60).Add<UiParticles>();
    flight->sprite = Sprite::Find("icons/coin");
    flight->target = bar->Get<UiRect>();
    flight->Play();
    Play(0.7);

    Vec2 screenSize = Canvas::ScreenSize();
    float scale = screenSize.x / 2160;
    Input::TellTouch(0, Touch::Phase::Began, screenSize / 2 + Vec2{-880, 430} * scale);
    Play(0.2);
    KeepShot("widgets");
    EXPECT_EQ(buttons[0]->CurrentState(), Selectable::State::Pressed);
    Input::TellTouch(0, Touch::Phase::Ended, screenSize / 2 + Vec2{-880, 430} * scale);
    Play(0.1);

    Tap({130, 130});
    EXPECT_TRUE(music->IsOn());
    Tap({330, -220});
    Input::TellTyped("King Brom the Third");
    Play(0.1);
    EXPECT_EQ(input->Text(), "King Brom the T");
    Input::TellKey(Key::Backspace, true);
    Play(0.1);
    EXPECT_EQ(input->Text(), "King Brom the ");
    Tap({0, -500});
    EXPECT_FALSE(InputField::Focused());

    Tap({-740, -420});
    KeepShot("widgets_choice");
    Tap({-740, -226});
    EXPECT_EQ(choice->Chosen(), 1);
    EXPECT_FALSE(choice->list->IsActive());
}

TEST_F(Widgets, ShowTextsInEveryScript) {
    auto left = screen.Panel("English").Size(680, 940).At(-710, 0);
    left.Title("English");
    const char* english =
        "The <color=#FFC93C>castle</color> of the enemy has lost <size=70>45%</size> of its walls.\n\n"
        "<uppercase>Fire at will!</uppercase> Costs 1,250 <sprite name=coin> and 30 <sprite name=wood>.\n\n"
        "<wave f=6 a=8>Victory!</wave>";
    left.Text(english, 50).Fill(50, 40, 50, 130);
    auto middle = screen.Panel("Chinese").Size(680, 940);
    middle.Title("简体中文");
    middle
        .Text(
            "敌人的<color=#FFC93C>城堡</color>已经失去了<size=70>45%</"
            "size>的城墙。\n\n选择一名士兵，向后拉，然后松手。升级需要 1,250 <sprite name=coin>。",
            50)
        .Fill(50, 40, 50, 130);
    auto right = screen.Panel("Hebrew").Size(680, 940).At(710, 0);
    right.Title("עברית");
    right.Text("הטירה של <color=#FFC93C>האויב</color> איבדה 45% מהחומות שלה.\n\nבחר חייל, משוך לאחור ושחרר!", 50)
        .Fill(50, 40, 50, 130)
        ->Change([](TextFormat& f) {
            f.isRightToLeft = true, f.alignment = {1, 0.5f};
        });
    Play(0.1);
    KeepShot("texts");
    for (Ref<Label> label : SceneObject::FindAll<Label>())
        EXPECT_LE(label->Layout().size.y, label->Get<UiRect>()->Size().y + 1) << label->Text();
}

}  // namespace
