#include "scenes/kit/ui.h"

#include <cctype>

#include "engine/base/enum_names.h"
#include "engine/ui/layout.h"
#include "ui/button.h"
#include "ui/kit/background.h"
#include "ui/kit/background_style.h"
#include "ui/motion/infinite_rotate_image.h"

namespace {

const Tessaro::BackgroundStyle& StyleOf(Look look) {
    std::string name(NameOf(look));
    name[0] = char(std::tolower(name[0]));
    return Tessaro::BackgroundStyle::Find(name);
}

void MakeReadable(Label& label, float size) {
    label.Change([&](TextFormat& f) { f.size = size; });
    label.SetOutline(size * 0.09f, Palette::Ink);
    label.SetShadow({0, -size * 0.07f}, Palette::Ink);
    label.catchesPointer = false;
}

// Where nothing happens, words and pictures fade with their plate.
std::shared_ptr<const Tessaro::ButtonTransition> PaleWords() {
    static const auto pale = std::make_shared<const Tessaro::ButtonTransition>(Tessaro::ButtonTransition{
        .disabledColorText = {0.72f, 0.72f, 0.76f, 1}, .disabledColor = {0.72f, 0.72f, 0.76f, 1}});
    return pale;
}

}  // namespace

template <class T>
Made<T> Ui::Make(const std::string& name) const {
    auto made = SceneObject::Create(name, object);
    made->Add<UiRect>();
    if constexpr (std::is_same_v<T, UiRect>)
        return Made<T>(made->Get<UiRect>());
    else
        return Made<T>(made->Add<T>());
}

Ui Ui::Screen(const char* name, Sheet sheet) {
    auto screen = SceneObject::Create(name);
    screen->Add<UiRect>();
    screen->Add<Canvas>()->order = int(sheet);
    return Ui(screen);
}

void Ui::Lift(Sheet sheet) const {
    auto lifted = Add<Canvas>();
    lifted->overridesOrder = true;
    lifted->order = int(sheet);
}

Made<UiRect> Ui::Box(const char* name) const { return Make<UiRect>(name); }

Made<ImageView> Ui::Picture(const std::string& sprite) const {
    auto picture = Make<ImageView>(sprite);
    picture->SetSprite(Sprite::Find(sprite));
    picture->TakeNativeSize();
    return picture;
}

Made<ImageView> Ui::Panel(const char* name, Look look) const {
    auto panel = Make<Tessaro::Background>(name);
    panel->SetStyle(StyleOf(look));
    return Made<ImageView>(Ref<Tessaro::Background>(panel));
}

Made<Label> Ui::Text(const std::string& text, float size) const {
    auto label = Make<Label>("Text");
    label->SetText(text);
    MakeReadable(*Ref<Label>(label), size);
    return label.Size(800, size * 1.4f);
}

// A second line would stand on the panel's edge.
Made<Label> Ui::Title(const std::string& text) const { return Text(text, 64).Hang(0.5f, 1).At(0, -28).Shrink(30); }

Made<::Button> Ui::Button(const std::string& text, Look look) const {
    auto plate = Panel(text.c_str(), look).Size(340, 128);
    // The plate is thicker at its lower edge: the words stand in the middle of its face.
    plate.Text(text, 48).Fill(20, 18, 20, 6).Shrink(20);
    auto button = plate.Add<Tessaro::Button>();
    button->buttonTransition = PaleWords();
    return Made<::Button>(button);
}

Made<::Button> Ui::IconButton(const std::string& icon, Look look) const {
    auto plate = Panel(icon.c_str(), look).Size(128, 128);
    plate.Picture("icons/" + icon).Size(84, 84).At(0, 6).Untouchable();
    if (icon == "close") plate.LeadsOut();
    return Made<::Button>(plate.Add<Tessaro::Button>());
}

Made<ImageView> Ui::Dim(float darkness) const {
    return Picture("ui/white").Fill(-400, -400, -400, -400).Colour(Palette::Ink.WithAlpha(darkness));
}

Made<ImageView> Ui::Mark() const {
    auto mark = Panel("Mark", Look::Danger).Hang(1, 1).At(14, 14).Size(62, 62).Untouchable();
    mark.Text("!", 40).Fill(2, 8, 2, 0);
    return mark;
}

void Ui::Spin(float degreesPerSecond) const {
    auto motion = Add<InfiniteRotateImage>();
    motion->rotationMode = InfiniteRotateImage::RotationMode::Spin;
    motion->rotationAngle = degreesPerSecond;
}

Made<Toggle> Ui::Switch() const {
    auto off = Picture("ui/switch_off");
    auto on = off.Picture("ui/switch_on").Untouchable();
    auto toggle = off.Add<Toggle>();
    toggle->mark = on.Object();
    toggle->SetQuietly(false);
    return Made<Toggle>(toggle);
}

Made<Slider> Ui::Bar() const {
    auto back = Make<ImageView>("Bar").Size(600, 64).Untouchable();  // a tap is for what it lies on
    back->SetSprite(Sprite::Find("ui/bar_back"));
    back->SetMode(ImageView::Mode::Sliced);
    auto room = back.Box("Room").Fill(9, 9, 9, 9);
    auto fill = room.Picture("ui/bar_fill").Fill().Untouchable();
    fill->SetMode(ImageView::Mode::Sliced);
    auto bar = back.Add<Slider>();
    bar->fill = fill->Get<UiRect>();
    bar->isInteractable = false;
    bar->tints.disabled = Color::White();
    bar->SetQuietly(0);
    return Made<Slider>(bar);
}

Made<Slider> Ui::Knob() const {
    Made<Slider> slider = Bar();
    auto way = slider.Box("Way").Fill(32, 0, 32, 0);
    auto knob = way.Picture("ui/knob").Size(84, 84).Untouchable();
    slider->handle = knob->Get<UiRect>();
    slider->Get<ImageView>()->catchesPointer = true;
    slider->isInteractable = true;
    slider->SetQuietly(0);
    return slider;
}

Made<InputField> Ui::Input(const std::string& hint) const {
    auto plate = Panel("Input", Look::Inset).Size(700, 110);
    auto field = plate.Add<InputField>();
    auto left = [](TextFormat& f) { f.alignment = {0, 0.5f}; };
    auto ghost = plate.Text(hint, 46).Fill(36, 0, 36, 0).Colour(Color::White().WithAlpha(0.5f));
    ghost->Change(left);
    auto written = plate.Text("", 46).Fill(36, 0, 36, 0);
    written->Change(left);
    field->hint = ghost;
    field->label = written;
    return Made<InputField>(field);
}

Made<DropDown> Ui::Choice(std::vector<std::string> options, int chosen) const {
    auto plate = Panel("Choice", Look::TabOff).Size(480, 110);
    plate.Picture("icons/arrow_right").At(184, 4).Size(56, 56).Untouchable()->Place().SetLocalAngle(-90);
    auto choice = plate.Add<DropDown>();
    choice->label = plate.Text("", 44).Fill(30, 14, 100, 4);

    auto list = plate.Panel("Entries", Look::Panel).Size(480, 0);
    list->Get<UiRect>()->SetAnchors({0.5f, 0}, {0.5f, 0});
    list->Get<UiRect>()->SetPivot({0.5f, 1});
    auto column = list.Add<LineLayout>();
    column->direction = LineLayout::Direction::Column;
    column->fitsHeight = true;
    column->spacing = 8;
    column->margins = {20, 20, 24, 30};
    list.Lift(Sheet::Lists);

    auto entry = SceneObject::Create("Entry", plate.Object());
    entry->SetActive(false);
    entry->Add<UiRect>()->SetSize({440, 84});
    entry->Add<ImageView>()->SetColor(Color::White().WithAlpha(0.12f));
    entry->Add<::Button>();
    Ui(entry).Text("", 40).Fill(20, 0, 20, 0);

    choice->list = list.Object();
    choice->entry = entry;
    choice->SetOptions(std::move(options), chosen);
    return Made<DropDown>(choice);
}

Made<ScrollView> Ui::List(Vec2 size) const {
    auto window = Panel("List", Look::Inset).Size(size.x, size.y);
    window.Add<Mask>()->inset = 12;
    auto content = window.Box("Content");
    content->SetAnchors({0, 1}, {1, 1});
    content->SetPivot({0.5f, 1});
    content->SetSizeDelta({0, 0});
    content->SetAnchoredPosition({0, 0});
    auto column = content.Add<LineLayout>();
    column->direction = LineLayout::Direction::Column;
    column->fitsHeight = true;
    column->spacing = 16;
    column->margins = {20, 20, 20, 20};
    column->alignment = {0.5f, 1};
    auto list = window.Add<ScrollView>();
    list->content = content;
    return Made<ScrollView>(list);
}

Made<ScrollView> Ui::Row() const {
    auto window = Picture("ui/white").Fill().Colour(Color::Clear());  // for fingers between the things
    auto content = window.Box("Content");
    content->SetAnchors({0, 0}, {0, 1});
    content->SetPivot({0, 0.5f});
    content->SetSizeDelta({0, 0});
    content->SetAnchoredPosition({0, 0});
    auto line = content.Add<LineLayout>();
    line->spacing = 56;
    line->alignment = {0, 0.5f};
    line->fitsWidth = true;
    auto row = window.Add<ScrollView>();
    row->isHorizontal = true;
    row->isVertical = false;
    row->content = content;
    return Made<ScrollView>(row);
}
