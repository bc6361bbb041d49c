#include "service/this_user.h"

#include <arpa/inet.h>
#include <unistd.h>

#include <cstdio>
#include <fstream>

// The system lists both ends of all connections, and whose they are, as long as nobody has hung up (01):
// "   0: 0100007F:9C41 0100007F:2117 01 00000000:00000000 00:00000000 00000000  1000 …"
bool IsFromThisUser(const std::string& address, int from, int to) {
    std::ifstream connections("/proc/net/tcp");
    for (std::string line; std::getline(connections, line);) {
        unsigned place = 0, near = 0, far = 0, user = 0;
        const bool isRead =
            std::sscanf(line.c_str(), "%*d: %x:%x %*x:%x 01 %*s %*s %*s %u", &place, &near, &far, &user) == 4;
        if (isRead && place == inet_addr(address.c_str()) && int(near) == from && int(far) == to)
            return user == geteuid();
    }
    return false;
}
