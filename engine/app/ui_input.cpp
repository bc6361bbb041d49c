#include "engine/app/ui_input.h"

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
    for (const Touch& touch : Input::Touches()) {
        Pointer& finger = touch.id == 0 ? *mouse : (*fingers)[touch.id];
        bool isOver = touch.phase == Touch::Phase::Ended || touch.phase == Touch::Phase::Cancelled;
        if (touch.phase == Touch::Phase::Cancelled) finger.Cancel();
        finger.Update(touch.position, !isOver);
        if (isOver) fingers->erase(touch.id);
    }
    bool isMouseDown = Input::First() && Input::First()->id == 0;
    if (!isMouseDown) mouse->Update(Input::Pointer(), false);
    if (Input::Wheel() != 0) mouse->Wheel(Input::Wheel());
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
    if (Input::IsPressed(Key::Backspace)) field->Erase();
    if (Input::IsPressed(Key::Escape)) InputField::LetGo();
    if (Input::IsPressed(Key::Enter)) field->Enter();
}

}  // namespace

void StartUiInput() {
    fingers->clear();
    *mouse = {};
    static bool isHung = false;
    if (std::exchange(isHung, true)) return;
    Frame::At(Frame::Stage::Input, [] {
        PassTouches();
        PassKeys();
    });
}
