#include "engine/app/ui_input.h"

#include <algorithm>
#include <map>
#include <utility>

#include "engine/base/class_state.h"
#include "engine/input/input.h"
#include "engine/object/frame.h"
#include "engine/ui/input_field.h"
#include "engine/ui/pointer.h"

namespace {

ClassState<std::map<int, Pointer>> fingers;
ClassState<Pointer> mouse;  // hovers while nothing touches

void PassTouches() {
    bool isMouseFree = true;
    for (const Touch& touch : Input::Touches()) {
        Pointer& finger = touch.id == 0 ? *mouse : (*fingers)[touch.id];
        isMouseFree &= touch.id != 0;
        if (touch.phase == Touch::Phase::Cancelled) finger.Cancel();
        finger.Update(touch.position, !touch.IsOver());
        Input::Judge(touch.id, finger.Strayed(), finger.IsInWorld());
        if (touch.IsOver()) fingers->erase(touch.id);
    }
    if (isMouseFree) mouse->Update(Input::Pointer(), false);
    if (Input::Wheel() != 0) mouse->Wheel(Input::Wheel());
}

// Escape takes back what a hand is doing. It leads out of a window only when no hand is on its way.
void PassEscape() {
    if (!Input::IsPressed(Key::Escape)) return;
    if (std::ranges::any_of(Input::Touches(), [](const Touch& t) { return !t.IsOver() && !t.IsTap(); }))
        Input::Spend(Key::Escape);
    Input::TakeBack();
}

// A tap beside the field that is being written in ends the writing.
void PassKeys() {
    Ref<InputField> field = InputField::Focused();
    if (!field) return;
    if (Input::IsPressed()) {
        Ref<SceneObject> touched = Pointer::TopmostAt(Input::Pointer());
        if (!touched || touched->GetInParents<InputField>() != field) return InputField::LetGo();
    }
    if (!Input::Typed().empty()) field->Write(Input::Typed());
    if (Input::IsPressed(Key::Escape)) InputField::LetGo();
    if (Input::IsPressed(Key::Enter)) field->Enter();
}

}  // namespace

void StartUiInput() {
    fingers->clear();
    *mouse = {};
    Pointer::ForgetLastClick();
    static bool isHung = false;
    if (std::exchange(isHung, true)) return;
    Frame::At(Frame::Stage::Input, [] {
        PassTouches();
        PassEscape();
        PassKeys();
    });
}
