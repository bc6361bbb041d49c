#pragma once

// Every user of this computer can ask the service. Whether the connection between these two ports of it belongs to the
// one who runs the service.
bool IsFromThisUser(int from, int to);
