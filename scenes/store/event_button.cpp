#include "scenes/store/event_button.h"

#include "home/progression/menu_panel.h"
#include "home/store/events/monetization_event_menu_button.h"
#include "scenes/kit/ui.h"
#include "ui/button.h"
#include "ui/motion/infinite_pulse.h"
#include "ui/panel_controller.h"

using MonetizationEvents::MonetizationEventMenuButton;

void AddEventButton(Ref<SceneObject> controllers) {
    auto panels = controllers->GetInChildren<PanelController>(SceneObject::Inactive::Included);
    auto menu = panels->canvas->GetInChildren<MenuPanel>(SceneObject::Inactive::Included);
    auto place = Ui(menu->Object()).Box("Event").Hang(0, 1).At(226, -202).Size(176, 196);
    auto event = place.Add<MonetizationEventMenuButton>();
    auto button = place.Panel("Event", Look::Special).Fill();
    button.As<Tessaro::Button>().OnClick(event, &MonetizationEventMenuButton::OnClicked);
    event->buttonContainer = button.Object();

    auto icon = button.Picture("icons/gift").Hang(0.5f, 1).At(0, -8).Size(132, 132).Untouchable();
    auto breath = icon.Add<InfinitePulse>();
    breath->pulseScale = 1.05f;
    breath->pulseDuration = 1.2f;
    event->iconImage = icon;
    auto left = button.Text("", 34).Hang(0.5f, 0).At(0, 14).Size(160, 46).Shrink(20);
    event->timerText = left;
    auto dot = button.Mark();
    event->notificationDot = dot.Object();
}
