#pragma once
#include "home/store/chain_offer/chain_offer_config_so.h"
#include "home/store/events/i_monetization_event.h"

class ChainOfferController;

namespace ChainOffer {

// A chain offer as an event of the calendar. One chain can run at a time: all others are inactive.
class ChainOfferEventWrapper : public MonetizationEvents::IMonetizationEvent {
public:
    explicit ChainOfferEventWrapper(std::shared_ptr<ChainOfferConfigSO> config);

    const std::string& EventId() const override { return config->eventId; }
    std::string DisplayName() const override;
    std::shared_ptr<const Sprite> MenuIcon() const override;
    bool IsActive() const override;
    bool CanActivate() const override;
    bool IsCompleted() const override;
    TimeSpan RemainingTime() const override;
    MonetizationEvents::MonetizationEventState GetState() const override;

    void Activate() override;
    void Deactivate(bool completed) override;

    void OpenUI() override;
    void CloseUI() override;
    bool IsUIOpen() const override;

    const ChainOfferConfigSO& GetConfig() const override { return *config; }

protected:
    // The controller, when this is the chain it holds.
    virtual Ref<ChainOfferController> Chain() const;

private:
    bool IsRunning() const;
    void ForwardState();

    std::shared_ptr<ChainOfferConfigSO> config;
};

}  // namespace ChainOffer
