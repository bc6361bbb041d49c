#pragma once
#include "core/mono_singleton.h"

namespace MonetizationEvents {

// Plans which offers run when.
class MonetizationEventController : public MonoSingleton<MonetizationEventController> {
protected:
    void OnInitialized() override {}
};

}  // namespace MonetizationEvents
