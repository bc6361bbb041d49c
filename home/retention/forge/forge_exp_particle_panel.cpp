#include "home/retention/forge/forge_exp_particle_panel.h"

#include "home/retention/forge/forge_controller.h"
#include "home/shell/top_bar_panel.h"
#include "ui/panel_controller.h"

void ForgeExpParticlePanel::Init() {
    Panel::Init();
    const auto count = [] {
        if (auto bar = PanelController::Find<TopBarPanel>()) bar->IncreaseForgeExpVisualByOne();
    };
    for (const auto& flight : {singleExpPI, multipleExpPI}) flight->onArrived.Add(Ref(this), count);
}

void ForgeExpParticlePanel::PlayExpParticles(Vec3 startPosition, int count) {
    auto bar = PanelController::Find<TopBarPanel>();
    if (bar) bar->ToggleForgeExp(true);
    Ref<UiParticles> burst = count == 1 ? singleExpPI : multipleExpPI;
    if (count > 1) burst->count = count;
    burst->Place().SetPosition(startPosition);
    if (bar) burst->target = bar->GetForgeIconRect();
    burst->Play();
}

void ForgeExpParticlePanel::Reward(const Ref<SceneObject>& button, int levels) {
    if (auto flights = PanelController::Find<ForgeExpParticlePanel>(); flights && button)
        flights->PlayExpParticles(button->transform.Position(), levels);
    if (auto forge = ForgeController::Instance())
        for (int i = 0; i < levels; ++i) forge->StoreExp();
}

void ForgeExpParticlePanel::TransportPI(Ref<UiParticles> particles) {
    particles->Object()->SetParent(Object());
    transportedPIs.push_back(particles);
}

void ForgeExpParticlePanel::ClearTransported() {
    for (const auto& particles : transportedPIs)
        if (particles) Destroy(Ref<SceneObject>(particles->Object()));
    transportedPIs.clear();
}
