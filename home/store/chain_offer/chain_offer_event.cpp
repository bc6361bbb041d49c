#include "home/store/chain_offer/chain_offer_event.h"

#include "engine/base/log.h"
#include "home/store/chain_offer/chain_offer_controller.h"
#include "home/store/chain_offer/chain_offer_event_wrapper.h"
#include "home/store/chain_offer/chain_offer_pop_up.h"
#include "home/store/events/monetization_event_controller.h"

namespace ChainOffer {

// Its progress is that of the controller, whichever chain that holds.
class ChainOfferEvent::Handler : public ChainOfferEventWrapper {
public:
    explicit Handler(Ref<ChainOfferEvent> owner) : ChainOfferEventWrapper(owner->specificConfig), owner(owner) {}

    const std::string& EventId() const override {
        static const std::string unnamed = "chain_offer";
        return GetConfig().eventId.empty() ? unnamed : GetConfig().eventId;
    }
    std::string DisplayName() const override {
        const bool hasName = owner->GetConfig() && !GetConfig().debugDisplayName.empty();
        return hasName ? GetConfig().debugDisplayName : "Chain Offer";
    }
    const ChainOfferConfigSO& GetConfig() const override {
        static const ChainOfferConfigSO none;
        const auto config = owner->GetConfig();
        return config ? *config : none;
    }

    bool IsActive() const override { return Chain() && IsHeld() && Chain()->IsChainActive(); }
    bool CanActivate() const override {
        if (!Chain() || !owner->GetConfig()) return false;
        return IsHeld() ? Chain()->CanStartChain() : ChainOfferController::MeetsUnlockConditions(GetConfig());
    }
    void Activate() override {
        if (!CanActivate()) return;
        if (!IsHeld()) Chain()->SwitchToConfig(EventId());
        Chain()->StartChain();
    }
    void OpenUI() override {
        if (!ChainOfferPopUp::Instance()) return Log::Warning("[ChainOfferEvent] ChainOfferPopUp.Instance is null!");
        ChainOfferEventWrapper::OpenUI();
    }

protected:
    Ref<ChainOfferController> Chain() const override { return owner->chainOfferController; }

private:
    bool IsHeld() const { return Chain()->activeConfig == owner->GetConfig(); }

    Ref<ChainOfferEvent> owner;
};

std::shared_ptr<ChainOfferConfigSO> ChainOfferEvent::GetConfig() const {
    if (specificConfig || !chainOfferController) return specificConfig;
    return chainOfferController->activeConfig;
}

void ChainOfferEvent::OnWoken() {
    if (!chainOfferController) chainOfferController = Get<ChainOfferController>();
}

void ChainOfferEvent::OnEnabled() {
    event = std::make_shared<Handler>(this);
    SignOn();
}

void ChainOfferEvent::SignOn() {
    if (auto events = MonetizationEvents::MonetizationEventController::Instance()) events->RegisterEvent(event);
}

void ChainOfferEvent::OnDisabled() {
    if (auto events = MonetizationEvents::MonetizationEventController::Instance()) events->UnregisterEvent(event);
    event = nullptr;
}

}  // namespace ChainOffer
