#pragma once
#include <memory>

#include "engine/object/component.h"
#include "home/store/chain_offer/chain_offer_config_so.h"
#include "home/store/events/i_monetization_event.h"

class ChainOfferController;

namespace ChainOffer {

// Signs a chain of offers on as an event, for as long as this stands in a scene. Those that the calendar names need
// none: they are signed on by themselves.
class ChainOfferEvent : public Component {
public:
    // Set by the scene; both may be absent.
    Ref<ChainOfferController> chainOfferController;      // else the one on the same object
    std::shared_ptr<ChainOfferConfigSO> specificConfig;  // else whichever chain the controller holds

    std::shared_ptr<ChainOfferConfigSO> GetConfig() const;
    Ref<ChainOfferController> GetController() const { return chainOfferController; }

    void OnWoken() override;
    void OnEnabled() override;
    void OnStarted() override { SignOn(); }
    void OnDisabled() override;

private:
    class Handler;
    void SignOn();

    std::shared_ptr<MonetizationEvents::IMonetizationEvent> event;
};

}  // namespace ChainOffer
