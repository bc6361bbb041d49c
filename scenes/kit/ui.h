#pragma once
#include <string>

#include "core/localization/words.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"
#include "engine/ui/drop_down.h"
#include "engine/ui/image_view.h"
#include "engine/ui/input_field.h"
#include "engine/ui/label.h"
#include "engine/ui/mask.h"
#include "engine/ui/scroll_view.h"
#include "scenes/kit/look.h"
#include "scenes/kit/sheet.h"
#include "ui/way_out.h"

// Builds screens so that their code reads like the screen looks:
//
//     auto panel = ui.Panel("Settings").Size(900, 620);
//     panel.Title("Settings");
//     panel.Button("OK", Look::Primary).At(0, -220).OnClick(settings, &SettingsPanel::Close);
//
// Every call makes an element in the middle of its parent; what follows it says where it
// belongs and how it differs. An element turns into a reference to its component by itself.
template <class T>
class Made;

class Ui {
public:
    explicit Ui(Ref<SceneObject> parent) : object(parent) {}

    // A sheet over the whole screen, to begin with.
    static Ui Screen(const char* name, Sheet sheet = Sheet::Menu);

    Made<UiRect> Box(const char* name) const;
    Made<ImageView> Picture(const std::string& sprite) const;
    Made<ImageView> Panel(const char* name, Look look = Look::Panel) const;
    Made<Label> Text(const std::string& text, float size = 44) const;
    // The heading at the upper edge of a panel.
    Made<Label> Title(const std::string& text) const;
    Made<::Button> Button(const std::string& text, Look look) const;
    Made<::Button> IconButton(const std::string& icon, Look look) const;
    Made<Toggle> Switch() const;
    Made<Slider> Bar() const;   // shows a value
    Made<Slider> Knob() const;  // and lets the player pull it
    Made<InputField> Input(const std::string& hint) const;
    Made<DropDown> Choice(std::vector<std::string> options, int chosen = 0) const;
    // A window onto a column of whatever is put into its content.
    Made<ScrollView> List(Vec2 size) const;
    // The same for a row, without a plate and all over its parent.
    Made<ScrollView> Row() const;

    // Escape does what a tap on this button does.
    void LeadsOut() const { Add<WayOut>(); }
    // Above its surroundings, wherever it stands.
    void Lift(Sheet sheet) const;
    // Darkens everything behind a window, also beyond the edges of the screen.
    Made<ImageView> Dim(float darkness = 0.65f) const;
    // A red "!" on the upper right corner: something is new there.
    Made<ImageView> Mark() const;
    // Turns it without end.
    void Spin(float degreesPerSecond) const;

    template <class T>
    Ref<T> Add() const {
        return object->Add<T>();
    }
    // The same, to say more about it: card.As<::Button>().OnClick(menu, &MenuPanel::OpenProfileInfo).
    template <class T>
    Made<T> As() const;
    Ref<SceneObject> Object() const { return object; }

protected:
    template <class T>
    Made<T> Make(const std::string& name) const;

    Ref<SceneObject> object;
};

// An element that was just made.
template <class T>
class Made : public Ui {
public:
    explicit Made(Ref<T> component) : Ui(component->Object()), component(component) {}
    operator Ref<T>() const { return component; }
    T* operator->() const { return &*component; }

    Made& At(float x, float y) {
        return Rect([&](UiRect& r) { r.SetAnchoredPosition({x, y}); });
    }
    Made& Size(float width, float height) {
        return Rect([&](UiRect& r) { r.SetSize({width, height}); });
    }
    // Hangs on a point of the parent, given in fractions, by the same point of its own.
    Made& Hang(float x, float y) {
        return Rect([&](UiRect& r) {
            r.SetPivot({x, y});
            r.SetAnchors({x, y}, {x, y});
        });
    }
    Made& Fill(float left = 0, float bottom = 0, float right = 0, float top = 0) {
        return Rect([&](UiRect& r) { r.Stretch(left, bottom, right, top); });
    }
    Made& Colour(Color color) {
        component->template Get<Graphic>()->SetColor(color);
        return *this;
    }
    // Touches fall through it.
    Made& Untouchable() {
        component->template Get<Graphic>()->catchesPointer = false;
        return *this;
    }
    Made& Hidden() {
        object->SetActive(false);
        return *this;
    }

    // A text that lacks room becomes smaller, down to this size.
    Made& Shrink(float smallest) {
        component->Change([&](TextFormat& f) { f.smallestSize = smallest; });
        return *this;
    }
    // A text that counts seconds stands still.
    Made& Ticking() {
        component->Change([](TextFormat& f) { f.isTicking = true; });
        return *this;
    }
    // Dark on light paper, as speech in a bubble.
    Made& Printed() {
        component->SetOutline(0, Color::Clear());
        component->SetShadow({}, Color::Clear());
        return Colour(Palette::Ink);
    }
    // Where the lines of a text begin: 0 at the left, 1 at the right.
    Made& Align(float side) {
        component->Change([&](TextFormat& f) { f.alignment = {side, 0.5f}; });
        return *this;
    }

    template <class Owner, class Class>
    Made& OnClick(Ref<Owner> owner, void (Class::*method)()) {
        component->onClick.Add(owner, method);
        return *this;
    }
    template <class Owner, class Class, class Value>
    Made& OnChange(Ref<Owner> owner, void (Class::*method)(Value)) {
        component->onChanged.Add(owner, method);
        return *this;
    }

private:
    template <class Call>
    Made& Rect(Call call) {
        call(*component->template Get<UiRect>());
        return *this;
    }

    Ref<T> component;
};

template <class T>
Made<T> Ui::As() const {
    return Made<T>(Add<T>());
}
