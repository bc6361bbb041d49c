#pragma once
#include <memory>

#include "engine/base/date_time.h"
#include "engine/object/event.h"
#include "home/store/events/monetization_event_config_base.h"

struct Sprite;

namespace MonetizationEvents {

enum class MonetizationEventState { Inactive, Active, Completed, Expired };

// An event of the calendar, as its controller sees it: something that can be started, shown and
// ended, whatever the player does in it.
class IMonetizationEvent : public Referable {
public:
    Event<> OnStateChanged;  // maybe

    virtual const std::string& EventId() const = 0;
    virtual std::string DisplayName() const = 0;
    virtual std::shared_ptr<const Sprite> MenuIcon() const = 0;
    virtual bool IsActive() const = 0;
    virtual bool CanActivate() const = 0;  // has the player got that far?
    virtual bool IsCompleted() const = 0;
    virtual TimeSpan RemainingTime() const = 0;
    virtual MonetizationEventState GetState() const = 0;

    virtual void Activate() = 0;
    virtual void Deactivate(bool completed) = 0;

    virtual void OpenUI() = 0;
    virtual void CloseUI() = 0;
    virtual bool IsUIOpen() const = 0;

    virtual const MonetizationEventConfigBase& GetConfig() const = 0;
};

}  // namespace MonetizationEvents
