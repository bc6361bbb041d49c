// The game as the program that players start, on a screen of its own: whatever ends it, it can be started again.
#include <gtest/gtest.h>

#include <cstring>
#include <stdexcept>

#include "engine/data/paths.h"
#include "engine/draw/image.h"
#include "engine/math/vector.h"
#include "service/stand_in.h"
#include "tests/engine/data/player_folder.h"
#include "tests/scenes/program.h"

namespace {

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

// Whoever is impatient starts it again while the last one still closes, for up to three seconds.
TEST_F(ProgramEnd, GivesTheNextGameTheFolderAndAServiceOfItsOwn) {
    unsetenv("CASTLES_SERVICE");
    setenv("CASTLES_STAND_IN",
           ("exec '" + (Paths::Built() / "service/castles-service").string() + "' --for-game").c_str(), 1);
    const Screen screen;
    const auto told = [&] { return ReadFile(folder.path / "service/events/events.jsonl").value_or("").size(); };
    Program last = Play();
    EXPECT_TRUE(WaitUntil(60, [&] { return told() > 0; }));
    const Program next = Play();
    std::this_thread::sleep_for(std::chrono::seconds(3));
    last.Tell(SIGKILL);
    last.Result();
    const size_t before = told();
    EXPECT_TRUE(WaitUntil(60, [&] { return told() > before; }));
    unsetenv("CASTLES_STAND_IN");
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

class ProgramStart : public ProgramEnd {};

// Nobody manages the windows there, who might make this one smaller. What somebody asks for holds all the same.
TEST_F(ProgramStart, KeepsTheWindowWithinASmallDesktop) {
    const Screen screen;
    const std::string shot = folder.path / "shot.png";
    const auto sizeOf = [&](std::vector<std::string> words) {
        words.insert(words.begin(), {Paths::Built() / "scenes/castles", "--frames", "2", "--shot", shot});
        EXPECT_EQ(Program(words).Result(), 0);
        const auto picture = Image::LoadPng(shot);
        return picture ? Vec2(float(picture->width), float(picture->height)) : Vec2();
    };
    const Vec2 usual = sizeOf({});
    EXPECT_TRUE(usual.x > 500 && usual.x <= 800 && usual.y > 250 && usual.y <= 400) << usual.x << " x " << usual.y;
    EXPECT_EQ(sizeOf({"--size", "1000x500"}), Vec2(1000, 500));
}

TEST_F(ProgramStart, AsksASecondHostForSettingsThatTheFirstLacks) {
    StandIn second{folder.path / "second"};
    setenv("CASTLES_CONFIG_HOST", ("http://127.0.0.1:" + std::to_string(second.Start())).c_str(), 1);
    const Program game = Play({"--headless", "--frames", "100000"});
    unsetenv("CASTLES_CONFIG_HOST");
    EXPECT_TRUE(WaitUntil(60, [&] { return second.Count("GET", "/RemoteConfig/") > 0; }));
}

// The player's desktop: programs in the place of the real ones, which write down what they are asked.
class Desktop {
public:
    explicit Desktop(const std::filesystem::path& folder) : folder(folder) {
        std::filesystem::create_directories(folder);
        setenv("PATH", (folder.string() + ":" + std::getenv("PATH")).c_str(), 1);
        setenv("XDG_RUNTIME_DIR", folder.c_str(), 1);
        Put("systemctl", "");
        Put("busctl", "");
        Put("systemd-run", "while [ \"$1\" != /bin/sh ]; do shift; done; exec \"$@\"");  // it is time at once
    }
    void Put(const std::string& program, const std::string& script) const {
        const auto file = folder / program;
        WriteFile(file, "#!/bin/sh\necho " + program + " \"$@\" >>" + (folder / "asked").string() + "\n" + script);
        std::filesystem::permissions(file, std::filesystem::perms::owner_all);
    }
    bool Hears(const std::string& words) const {
        return WaitUntil(60, [&] { return ReadFile(folder / "asked").value_or("").find(words) != std::string::npos; });
    }
    void Forget() const { std::filesystem::remove(folder / "asked"); }

private:
    const std::filesystem::path folder;
};

// They tell of what the player sees now. Older desktops can't take them away, but have to show them.
TEST_F(ProgramEnd, LeavesRemindersUntilTheNextStart) {
    const Desktop desktop(folder.path / "desktop");
    const Screen screen;
    const auto play = [&](const std::string& greeting) {
        desktop.Forget();
        Program game = Play();
        EXPECT_TRUE(desktop.Hears(greeting));
        game.Tell(SIGTERM);
        EXPECT_EQ(game.Result(), 0);
    };
    desktop.Put("notify-send", "[ \"$1\" != --print-id ]");
    play("systemctl");
    EXPECT_TRUE(desktop.Hears("notify-send --app-name"));
    desktop.Put("notify-send", "echo 42");
    play("systemctl");
    EXPECT_TRUE(desktop.Hears("notify-send --print-id --app-name"));
    play("CloseNotification u 42");
}

}  // namespace
