#include "home/store/chain_offer/chain_offer_event_wrapper.h"

#include "core/localization/localization.h"
#include "engine/base/log.h"
#include "engine/draw/sprite.h"
#include "home/store/chain_offer/chain_offer_controller.h"
#include "home/store/chain_offer/chain_offer_pop_up.h"

namespace ChainOffer {
namespace {

constexpr const char* tag = "[ChainOfferEventWrapper] ";

}  // namespace

ChainOfferEventWrapper::ChainOfferEventWrapper(std::shared_ptr<ChainOfferConfigSO> newConfig)
    : config(std::move(newConfig)) {
    auto chains = ChainOfferController::Instance();
    if (!chains) return;
    for (Event<>* change : {&chains->OnChainOfferStarted, &chains->OnChainOfferEnded, &chains->OnStepClaimed,
                            &chains->OnChainOfferUpdated})
        change->Add(this, &ChainOfferEventWrapper::ForwardState);
}

Ref<ChainOfferController> ChainOfferEventWrapper::Chain() const {
    auto chains = ChainOfferController::Instance();
    return chains && chains->activeConfig == config ? chains : nullptr;
}

void ChainOfferEventWrapper::ForwardState() {
    if (Chain()) OnStateChanged();
}

std::string ChainOfferEventWrapper::DisplayName() const {
    using Quillon::Distribution::Localization;
    const std::string& key = config->displayNameKey;
    if (!key.empty()) {
        if (Localization::KeyExist(key)) return Localization::GetTranslation(key);
        Log::Error(tag + ("Localization key '" + key + "' doesn't exist for event '" + config->eventId) +
                   "'. Set debugDisplayName as fallback.");
    }
    if (!config->debugDisplayName.empty()) return config->debugDisplayName;
    Log::Error(tag + ("Event '" + config->eventId) + "' has no displayNameKey or debugDisplayName set!");
    return "Unnamed Event";
}

std::shared_ptr<const Sprite> ChainOfferEventWrapper::MenuIcon() const {
    const std::string& icon = GetConfig().menuIcon;
    return icon.empty() ? nullptr : Sprite::Find(icon);
}

bool ChainOfferEventWrapper::IsActive() const { return IsRunning(); }

bool ChainOfferEventWrapper::IsRunning() const {
    auto chain = Chain();
    // Asking may end it, and another one begin.
    return chain && chain->IsChainActive() && Chain();
}

// Neither a cooldown nor a chain that runs keeps the calendar from starting this one.
bool ChainOfferEventWrapper::CanActivate() const { return ChainOfferController::MeetsUnlockConditions(*config); }

bool ChainOfferEventWrapper::IsCompleted() const {
    auto chain = Chain();
    return chain && chain->SaveData().isCompleted;
}

TimeSpan ChainOfferEventWrapper::RemainingTime() const {
    auto chain = Chain();
    return chain ? chain->GetRemainingTime() : TimeSpan();
}

MonetizationEvents::MonetizationEventState ChainOfferEventWrapper::GetState() const {
    using enum MonetizationEvents::MonetizationEventState;
    auto chain = Chain();
    if (!chain) return Inactive;
    if (chain->SaveData().isCompleted) return Completed;
    if (chain->SaveData().isExpired) return Expired;
    return IsRunning() ? Active : Inactive;
}

void ChainOfferEventWrapper::Activate() {
    auto chains = ChainOfferController::Instance();
    if (!chains) return;
    if (!chains->SwitchToConfig(config)) return Log::Warning(tag + ("Failed to switch to config: " + config->eventId));
    // After a restart it goes on where it stood.
    if (!chains->IsChainActive()) chains->StartChain();
}

void ChainOfferEventWrapper::Deactivate(bool completed) {
    if (IsRunning()) Chain()->EndChain(completed);
}

void ChainOfferEventWrapper::OpenUI() {
    if (auto window = ChainOfferPopUp::Instance()) window->Open();
}
void ChainOfferEventWrapper::CloseUI() {
    if (auto window = ChainOfferPopUp::Instance()) window->Close();
}
bool ChainOfferEventWrapper::IsUIOpen() const {
    auto window = ChainOfferPopUp::Instance();
    return window && window->IsOpen();
}

}  // namespace ChainOffer
