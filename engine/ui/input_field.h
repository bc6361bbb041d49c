#pragma once
#include "engine/ui/label.h"
#include "engine/ui/selectable.h"

// A line that the player writes. A tap begins, Enter or a tap elsewhere ends.
class InputField : public Selectable {
public:
    Ref<Label> label, hint;  // the hint shows while nothing is written
    int limit = 0;           // letters; 0 is no limit
    Wiring<std::string> onDone;
    Wiring<> onEntered;  // with Enter: whoever has written it means it

    const std::string& Text() const { return text; }
    void SetText(std::string newText);

    // The one that is being written in; the keyboard's words go there.
    static Ref<InputField> Focused() { return focused; }
    void Focus();
    static void LetGo();
    void Write(std::string_view typed);  // as `Input::Typed` gives it
    void Enter();

    void OnClicked(const PointerTouch&) override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    void Show();

    static inline Ref<InputField> focused;
    std::string text;
    bool isCaretShown = false;
};
