#pragma once
#include <functional>
#include <string>

#include "engine/object/component.h"

class Button;
class InputField;
class Label;
class UiRect;

namespace Mistvale::Demo {

// A line of a page: its title, the controls that try something out, and behind them what is known or came back.
class Row : public Component {
public:
    // Set by the scene; the button and the field are copied for each new one.
    Ref<Label> title, content;
    Ref<Button> button;
    Ref<InputField> field;
    float nextControl = 0;  // where it begins

    void SetContent(const std::string& text);
    // A press forgets what came back before.
    Ref<Button> AddButton(const std::string& label, std::function<void()> onClick);
    Ref<InputField> AddField();

private:
    void PutInLine(UiRect& control);
};

}  // namespace Mistvale::Demo
