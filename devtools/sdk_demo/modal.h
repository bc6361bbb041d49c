#pragma once
#include "engine/object/component.h"
#include "engine/ui/label.h"

namespace Mistvale::Demo {

// Says over the page how something has ended, until somebody has read it.
class Modal : public Component {
public:
    static inline Ref<Modal> Instance;

    Ref<Label> title, message;  // set by the scene

    void Show(const std::string& newTitle, const std::string& newMessage) {
        title->SetText(newTitle);
        message->SetText(newMessage);
        Object()->SetActive(true);
    }
    void Hide() { Object()->SetActive(false); }
};

}  // namespace Mistvale::Demo
