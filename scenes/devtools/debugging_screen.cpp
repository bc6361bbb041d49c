#include "scenes/devtools/debugging_screen.h"

#include "devtools/debugging_ui.h"
#include "scenes/devtools/debug_canvas.h"
#include "scenes/kit/ui.h"

Ref<DebuggingUI> AddDebuggingScreen() {
    AddDebugCanvas();
    Ui screen = Ui::Screen("SDK panel", Sheet::Tools);
    auto panel = screen.Add<DebuggingUI>();
    auto window = screen.Panel("Window").Hang(1, 0.5f).At(-24, 0).Size(760, 800).Hidden();
    panel->container = window.Object();
    window.Title("SDK");
    float y = -150;
    const auto add = [&](const char* words, void (DebuggingUI::*action)()) {
        auto button = window.Button(words, Look::Secondary).Hang(0.5f, 1).At(0, y).Size(680, 110);
        y -= 124;
        return button.OnClick(panel, action);
    };
    panel->fakeAdState =
        add("Fake ads", &DebuggingUI::FakeAd).Object()->GetInChildren<Label>(SceneObject::Inactive::Included);
    add("Track a test order", &DebuggingUI::TestTrackingOrder);
    panel->mistId = window.Input("Advertisement's id").Hang(0.5f, 1).At(0, y).Size(680, 110);
    y -= 124;
    add("Next start: come from it", &DebuggingUI::DebugIaaTracking);
    add("Next start: forget everything", &DebuggingUI::ClearData);
    return panel;
}
