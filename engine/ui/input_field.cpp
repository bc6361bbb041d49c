#include "engine/ui/input_field.h"

#include <algorithm>
#include <cmath>

#include "engine/text/rich_text.h"

namespace {

// Cuts behind so many letters, never within one.
void CutTo(std::string& text, int letters) {
    for (size_t i = 0; i < text.size(); ++i)
        if ((uint8_t(text[i]) & 0xC0) != 0x80 && letters-- == 0) return text.resize(i);
}

}  // namespace

void InputField::SetText(std::string newText) {
    if (limit > 0) CutTo(newText, limit);
    text = std::move(newText);
    Show();
}

void InputField::Focus() {
    if (focused == this) return;
    LetGo();
    focused = this;
}

void InputField::LetGo() {
    Ref<InputField> last = focused;
    focused = nullptr;
    if (!last) return;
    last->Show();
    last->onDone(last->text);
}

// Nothing begins with a blank, or holds a tag: that would be obeyed wherever the text is shown.
void InputField::Write(std::string_view typed) {
    std::string longer = text;
    for (char c : typed) {
        if (c == '\b') {
            if (limit > 0) CutTo(longer, limit);
            CutTo(longer, std::max(int(FromUtf8(longer).size()) - 1, 0));
        } else if (uint8_t(c) >= 0x20 && c != '<' && (c != ' ' || !longer.empty())) {
            longer += c;
        }
    }
    SetText(std::move(longer));
}

void InputField::Enter() {
    LetGo();
    onEntered();
}

void InputField::OnClicked(const PointerTouch&) {
    if (IsInteractable()) Focus();
}

void InputField::OnFrame() {
    Selectable::OnFrame();
    bool isCaretDue = focused == this && std::fmod(Time::UnscaledNow(), 1) < 0.5;
    if (isCaretDue == isCaretShown) return;
    isCaretShown = isCaretDue;
    Show();
}

void InputField::OnDisabled() {
    Selectable::OnDisabled();
    if (focused == this) LetGo();
}

void InputField::Show() {
    if (hint) hint->Object()->SetActive(text.empty() && focused != this);
    if (label) label->SetText(text + (isCaretShown && focused == this ? "|" : ""));
}
