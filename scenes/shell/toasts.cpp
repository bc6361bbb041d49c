#include "scenes/shell/toasts.h"

#include "engine/object/scene.h"
#include "home/shell/toast.h"
#include "scenes/kit/ui.h"
#include "sdk/desktop_implementation.h"

void AddToasts() {
    Ui screen = Ui::Screen("Toasts", Sheet::Toasts);
    Scene::KeepThroughLoads(screen.Object());
    auto group = screen.Add<CanvasGroup>();
    group->blocksInput = false;
    group->opacity = 0;
    auto plate = screen.Panel("Toast", Look::Inset).Hang(0.5f, 0).At(0, 20).Size(1100, 110);
    auto toast = screen.Add<Toast>();
    toast->group = group;
    toast->text = plate.Text("", 42).Fill(30, 6, 30, 6).Shrink(22);
    Mistvale::Impl::DesktopImplementation::showToast = [toast](const std::string& message) {
        if (toast) toast->Show(message);
    };
}
