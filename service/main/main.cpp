// The stand-in of the online service as a program of its own: castles-service [PORT]
#include <cstdio>
#include <cstdlib>

#include "engine/data/paths.h"
#include "service/stand_in.h"

int main(int count, char** words) {
    int port = count > 1 ? std::atoi(words[1]) : 8471;
    StandIn service(Paths::UserData() / "service");
    if (!service.Start(port)) {
        std::fprintf(stderr, "Port %d is taken: another one may be answering already.\n", port);
        return 1;
    }
    std::printf("Answering on http://127.0.0.1:%d\n", port);
    std::fflush(stdout);
    service.Wait();
}
