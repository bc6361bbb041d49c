// The stand-in of the online service as a program of its own.
#include <sys/prctl.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "engine/data/folder_lock.h"
#include "engine/data/paths.h"
#include "sdk/secrets.h"
#include "service/match_server.h"
#include "service/stand_in.h"

namespace {

constexpr const char* help = R"(castles-service [PORT]       answers on this port (8471)
castles-service --for-game   takes any free one, says where, and ends with whoever started it
)";

// However the game ends, and not before it: what ends a terminal or a session reaches both, and the game still has to
// save.
void EndWithStarter() {
    for (int signal : {SIGINT, SIGHUP, SIGTERM}) std::signal(signal, SIG_IGN);
    const pid_t starter = getppid();
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    if (getppid() != starter) std::exit(0);
}

}  // namespace

int main(int count, char** words) try {
    const bool isForGame = count > 1 && std::strcmp(words[1], "--for-game") == 0;
    int port = isForGame ? 0 : count > 1 ? std::atoi(words[1]) : 8471;
    if (count > 2 || (!isForGame && (port < 1 || port > 65535))) {
        std::fputs(help, stderr);
        return 1;
    }
    if (isForGame) EndWithStarter();
    const std::filesystem::path folder = Paths::UserData() / "service";
    std::filesystem::create_directories(folder);
    const FolderLock lock(folder);
    if (!lock.IsHeld()) {
        std::fprintf(stderr, "Another service keeps its files in %s.\n", folder.c_str());
        return 1;
    }
    StandIn service(folder);
    service.ShowNews(Paths::Built() / "news");
    if (isForGame) service.KeepToThisUser();
    port = service.Start(port);
    if (port == 0) {
        std::fprintf(stderr, "The port is taken: another service may be answering there.\n");
        return 1;
    }
    MatchServer matches(Mistvale::Secret("match server", 14));
    if (matches.Start() == 0)
        std::fprintf(stderr, "Nobody can meet: port %d of the match server is taken.\n", MatchServer::usualPort);
    std::printf("http://127.0.0.1:%d\n", port);
    std::fflush(stdout);
    service.Wait();
} catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    return 1;
}
