// The game as the program that players start, on a screen of its own: whatever ends it, it can be started again.
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <cstring>
#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

#include "engine/data/paths.h"
#include "service/stand_in.h"
#include "tests/engine/data/player_folder.h"

namespace {

bool WaitUntil(double seconds, const std::function<bool()>& condition) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    while (!condition() && std::chrono::steady_clock::now() < end)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    return condition();
}

// Runs beside the test, and not longer than it.
class Program {
public:
    explicit Program(std::vector<std::string> words) {
        std::vector<char*> pointers;
        for (std::string& word : words) pointers.push_back(word.data());
        pointers.push_back(nullptr);
        process = fork();
        if (process != 0) return;
        execvp(pointers[0], pointers.data());
        _exit(127);
    }
    ~Program() {
        Tell(SIGKILL);
        Result();
    }
    Program(const Program&) = delete;

    void Tell(int signal) const {
        if (!result) kill(process, signal);
    }
    // What it ends with, or none if it goes on and on.
    std::optional<int> Result() {
        int status = 0;
        WaitUntil(30, [&] {
            if (!result && waitpid(process, &status, WNOHANG) == process)
                result = WIFEXITED(status) ? WEXITSTATUS(status) : -WTERMSIG(status);
            return result.has_value();
        });
        return result;
    }

private:
    pid_t process;
    std::optional<int> result;
};

// Takes any free number, and is the one for all programs that begin now.
class Screen {
public:
    Screen() {
        int ends[2];
        if (pipe(ends) != 0) throw std::runtime_error("No pipe");
        server.emplace(
            std::vector<std::string>{"Xvfb", "-displayfd", std::to_string(ends[1]), "-screen", "0", "800x400x24"});
        close(ends[1]);
        std::string number;
        for (char digit; read(ends[0], &digit, 1) == 1 && digit != '\n';) number += digit;
        close(ends[0]);
        setenv("DISPLAY", (":" + number).c_str(), 1);
    }
    ~Screen() { End(); }
    void End() {
        server->Tell(SIGTERM);
        server->Result();
    }

private:
    std::optional<Program> server;
};

class ProgramEnd : public testing::Test {
protected:
    ProgramEnd() {
        unsetenv("WAYLAND_DISPLAY");
        setenv("CASTLES_SERVICE", ("http://127.0.0.1:" + std::to_string(service.Start())).c_str(), 1);
    }
    ~ProgramEnd() override { unsetenv("CASTLES_SERVICE"); }

    static Program Play(std::vector<std::string> words = {}) {
        words.insert(words.begin(), {Paths::Built() / "scenes/castles", "--size", "800x400"});
        return Program(words);
    }
    int Saves() const { return service.Count("PUT", "CloudGameComputeDataV2"); }

    PlayerFolder folder;
    StandIn service{folder.path / "service"};
};

TEST_F(ProgramEnd, ComesWithTheEndOfTheScreenAndTheGameCanStartAgain) {
    for (double seconds : {0., 0.4, 2.}) {
        Screen screen;
        const int before = Saves();
        Program game = Play();
        ASSERT_TRUE(WaitUntil(60, [&] { return Saves() > before; }));  // and now come the menu and its pictures
        std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
        screen.End();
        EXPECT_TRUE(game.Result()) << "It hangs, " << seconds << " s after its first save";
    }
    const Screen screen;
    EXPECT_EQ(Play({"--frames", "5"}).Result(), 0);
}

// A closed terminal, Ctrl-C, the end of a session: the game still saves what it has, also online.
TEST_F(ProgramEnd, IsPoliteWhenItIsAskedFor) {
    const Screen screen;
    for (int signal : {SIGHUP, SIGINT, SIGTERM}) {
        const int before = Saves();
        Program game = Play();
        ASSERT_TRUE(WaitUntil(60, [&] { return Saves() > before; }));
        game.Tell(signal);
        EXPECT_EQ(game.Result(), 0) << strsignal(signal);
        EXPECT_GT(Saves(), before + 1) << strsignal(signal);
    }
}

}  // namespace
