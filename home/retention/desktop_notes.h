#pragma once
#include <vector>

#include "home/retention/local_notification_controller.h"

// Notes on the player's desktop, at once or when the game is long closed: then timers of the player's session show
// them. Nothing happens where there is no window, no such program, or no such session.
namespace DesktopNotes {

using Reminder = LocalNotificationController::Reminder;

bool AreThere();
void Show(const Reminder& reminder);
void ShowLater(const std::vector<Reminder>& reminders);
// Those that were to come later, and those that the desktop still shows.
void Forget();

}  // namespace DesktopNotes
