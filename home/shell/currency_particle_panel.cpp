#include "home/shell/currency_particle_panel.h"

#include <algorithm>

#include "home/shell/main_menu_wild_card_hider.h"
#include "home/shell/particle_image_controller.h"
#include "home/shell/top_bar_panel.h"
#include "player/purse/currency_controller.h"
#include "ui/panel_controller.h"

Ref<UiParticles> CurrencyParticlePanel::EmitterFor(CurrencyType type) const {
    switch (type) {
        case CurrencyType::Wood:
            return woodPI;
        case CurrencyType::Gems:
            return gemsPI;
        case CurrencyType::WildCard:
            return wildCardsPI;
        default:
            return coinsPI;
    }
}

Ref<UiParticles> CurrencyParticlePanel::Aimed(CurrencyType type, Vec3 from, Ref<UiRect> target) const {
    Ref<UiParticles> emitter = EmitterFor(type);
    if (!emitter) return emitter;
    emitter->Place().SetPosition(from);
    emitter->target = target;
    return emitter;
}

void CurrencyParticlePanel::PlayParticle(CurrencyType type, Vec3 startPosition, const std::string& animationId) {
    auto bar = PanelController::Find<TopBarPanel>();
    Ref<UiRect> icon = bar ? bar->GetCurrencyIconRect(type) : nullptr;
    // Wild cards that nobody shows get their counter for this flight.
    auto hider = bar && type == CurrencyType::WildCard ? bar->Get<MainMenuWildCardHider>() : nullptr;
    ParticleImageController::Instance()->PlayCurrency(Aimed(type, startPosition, icon), type, animationId, hider);
}

void CurrencyParticlePanel::Fly(CurrencyType type, Vec3 from, const std::string& animationId) {
    if (auto sky = PanelController::Find<CurrencyParticlePanel>()) return sky->PlayParticle(type, from, animationId);
    CurrencyController::Instance()->UpdateShown(type, animationId);
}

void CurrencyParticlePanel::PlayParticleToTarget(CurrencyType type, Vec3 startPosition, Ref<UiRect> target,
                                                 const std::string&, std::function<void()> onAnyParticleHit) {
    ParticleImageController::Instance()->PlayCustomCallback(Aimed(type, startPosition, target), {},
                                                            std::move(onAnyParticleHit));
}

float CurrencyParticlePanel::GetEstimatedParticleDuration(CurrencyType type) const {
    Ref<UiParticles> emitter = EmitterFor(type);
    return emitter
               ? std::max(emitter->delay, 0.f) + std::max(emitter->duration, 0.f) + std::max(emitter->life.high, 0.f)
               : 0;
}

void CurrencyParticlePanel::TransportPI(Ref<UiParticles> particles) {
    particles->Object()->SetParent(Object());
    transportedPIs.push_back(particles);
}

void CurrencyParticlePanel::ClearParticleImages() {
    for (const auto& particles : transportedPIs)
        if (particles) Destroy(Ref<SceneObject>(particles->Object()));
    transportedPIs.clear();
}
