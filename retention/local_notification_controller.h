#pragma once
#include <functional>

#include "core/persistent_singleton.h"

// Reminders that the device shows while the game is closed. A desktop has none to offer.
class LocalNotificationController : public PersistentSingleton<LocalNotificationController> {
public:
    bool IsInitialized() const { return false; }
    void ClearNotifications() {}
    void RequestAuthorization(const std::function<void(bool)>& granted) { granted(false); }
};
