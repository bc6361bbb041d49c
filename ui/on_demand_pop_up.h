#pragma once
#include "ui/game_async_load_controller.h"
#include "ui/pop_up.h"

// A window that is built when somebody asks for it. It comes up with its object, and is taken
// apart again once it has closed.
class OnDemandPopUp : public Component {
public:
    // Set by the scene.
    Ref<PopUp> window;
    AsyncUIType type{};

    void OnEnabled() override;
    void Close() { window->Close(); }

private:
    void Release();
};
