#include "home/shell/particle_image_controller.h"

#include "core/sound_players/sound_controller.h"
#include "home/shell/main_menu_wild_card_hider.h"
#include "player/purse/currency_controller.h"
#include "ui/vibrations_controller.h"

namespace {

// Each piece is felt and heard as it lands.
void TellLanding() {
    VibrationsController::VibrateSoft();
    SoundController::Play(SoundType::TheForgeNormalUpgrade);
}

}  // namespace

Ref<UiParticles> ParticleImageController::CopyOf(Ref<UiParticles> source) {
    if (!source) {
        TesLog::LogError("[ParticleImageController] Source is null.", *this);
        return nullptr;
    }
    Ref<SceneObject> copy =
        Instantiate(Ref<SceneObject>(source->Object()), Ref<SceneObject>(source->Object()->Parent()));
    copy->SetSiblingIndex(source->Object()->SiblingIndex() + 1);
    copy->SetActive(true);
    return copy->Get<UiParticles>();
}

Ref<UiParticles> ParticleImageController::Launch(Ref<UiParticles> source, Callback onFirst, Callback onAny,
                                                 Callback onLast) {
    Ref<UiParticles> flight = CopyOf(source);
    if (!flight) return flight;
    for (auto [event, call] :
         {std::pair{&flight->onFirstArrived, onFirst}, {&flight->onArrived, onAny}, {&flight->onLastArrived, onLast}}) {
        event->Clear();
        if (call) event->Add(flight, call);
    }
    flight->Play();
    return flight;
}

void ParticleImageController::PlayCurrency(Ref<UiParticles> source, CurrencyType type, const std::string& animationId,
                                           Ref<MainMenuWildCardHider> wildCardHider) {
    auto show = [=] {
        if (auto currencies = CurrencyController::Instance()) currencies->UpdateShown(type, animationId);
    };
    Ref<UiParticles> flight = Launch(source, show, TellLanding, {});
    // Nothing flies: the reward must show all the same.
    if (!flight) return show();
    auto counter = std::make_shared<WildCardsInAir>(wildCardHider);
    flight->onLastArrived.Add(flight, [this, flight, counter] {
        After(1, [counter] {});  // until its number was read
        Destroy(Ref<SceneObject>(flight->Object()));
    });
}

void ParticleImageController::PlayCustomCallback(Ref<UiParticles> source, Callback onFirst, Callback onAny,
                                                 bool destroyOnLast) {
    auto land = [onAny] {
        TellLanding();
        if (onAny) onAny();
    };
    Ref<UiParticles> flight = Launch(source, std::move(onFirst), land, {});
    if (flight && destroyOnLast)
        flight->onLastArrived.Add(flight, [flight] { Destroy(Ref<SceneObject>(flight->Object())); });
}

void ParticleImageController::Play(Ref<UiParticles> source) {
    Ref<UiParticles> flight = Launch(source, {}, {}, {});
    if (flight) flight->onLastArrived.Add(flight, [flight] { Destroy(Ref<SceneObject>(flight->Object())); });
}
