#pragma once
#include "engine/object/event.h"
#include "engine/object/task.h"

// Until all that has been changed in the preferences by now is on the disk, whatever kills the process then. Who tells
// somebody outside that it is done waits for this first:
//
//     device.SetString(key, id);
//     co_await OnDisk();
//     co_await Http::Post(url, id);
Task<> OnDisk();

// Comes each time that something new is there.
inline Event<> onDiskChanged;
