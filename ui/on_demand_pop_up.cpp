#include "ui/on_demand_pop_up.h"

void OnDemandPopUp::OnEnabled() {
    window->OnClosed.Clear();
    window->OnClosed.Add(this, &OnDemandPopUp::Release);
    window->Open();
}

void OnDemandPopUp::Release() {
    if (auto loader = GameAsyncLoadController::Instance()) loader->HideUI(type);
}
