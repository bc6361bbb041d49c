#include "home/retention/forge/i_progress_point.h"

#include <algorithm>

#include "engine/object/time.h"
#include "engine/ui/image_view.h"
#include "engine/ui/ui_particles.h"
#include "home/retention/forge/forge_exp_particle_panel.h"
#include "home/shell/particle_image_controller.h"
#include "home/shell/top_bar_panel.h"
#include "ui/panel_controller.h"

void IProgressPoint::SetReached(int index, int accumulatedExp) { imageFill->SetFill(index < accumulatedExp ? 1 : 0); }

void IProgressPoint::AnimateFill() { Start(Fill()); }

Routine IProgressPoint::Fill() {
    constexpr float seconds = 0.25f;
    co_await RealSeconds(0.5f);
    for (float time = 0; time < seconds; time += Time::UnscaledDelta()) {
        imageFill->SetFill(std::max(imageFill->Fill(), time / seconds));
        co_await NextFrame();
    }
    imageFill->SetFill(1);
}

void IProgressPoint::PlayExpParticle() {
    const auto bar = PanelController::Find<TopBarPanel>();
    const auto flights = ParticleImageController::Instance();
    if (!bar || !flights || !expPI) return CheckPoint();
    expPI->Place().SetPosition(bar->GetForgeIconRectPosition());
    // What flies lies above the row, and may outlive it.
    if (const auto sky = PanelController::Find<ForgeExpParticlePanel>()) sky->TransportPI(expPI);
    flights->PlayCustomCallback(expPI, [point = Ref<IProgressPoint>(this)] {
        if (point) point->CheckPoint();
    });
}
