#pragma once
#include "engine/object/component.h"

namespace Mistvale {

// Marks where the host lays the button that leads to the game's club.
class WxGameClubButton : public Component {
public:
    void Show();
    void Hide();
};

}  // namespace Mistvale
