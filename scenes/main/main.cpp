// The game's front door: reads the words behind its name and opens the first scene.
#include <cstdio>
#include <cstdlib>
#include <stdexcept>
#include <string>

#include "core/wanted_settings.h"
#include "devtools/developer_keys.h"
#include "engine/app/application.h"
#include "engine/base/format.h"
#include "engine/data/folder_lock.h"
#include "engine/data/own_files.h"
#include "engine/data/paths.h"
#include "engine/object/scene.h"
#include "engine/sound/loudspeaker.h"
#include "field/battlefield/parallax_resolution_scaler.h"
#include "home/store/platform/live_cdk_controller.h"
#include "scenes/devtools/test_scenes.h"
#include "scenes/refused_start.h"
#include "scenes/scenes.h"
#include "sdk/desktop_implementation.h"
#include "sdk/endpoints.h"

namespace {

constexpr const char* help = R"(Castles: a battle of two castles, taking turns.

  --size WxH       the window's first size (1600x800, or what a smaller desktop has room for)
  --headless       draws without a screen and makes no sound
  --frames N       plays so many frames, then ends (with --headless: 60)
  --shot FILE      keeps the last frame as a PNG picture
  --record FILE    keeps all that is to be heard as a WAV file, also with --headless
  --gift CODE      claims the present of a gift code
  --try NAME       opens a scene of the developers instead of the game:
{0}  --set NAME=VALUE sets a switch of the game for this start, as ArenaConfig.specialLevels=true
  --help           this list

The variable CASTLES_SERVICE names the address of the online service; without it the game
asks the stand-in that ./play starts beside it. CASTLES_CONFIG_HOST names a second address
for the service's settings, which is asked if the first one has none.

With CASTLES_DEVELOPER set, all that costs money is free, and these keys work:

{1}
F11 switches to the full screen and back.
)";

std::string Help() {
    std::string scenes, keys;
    for (const TestScene& scene : TestScene::All())
        scenes += std::string(19, ' ') + scene.name + ": " + scene.words + "\n";
    for (const auto& shortcut : DeveloperKeys::all)
        keys += std::string("  ") + shortcut.key + "   " + shortcut.words + "\n";
    return Format(help, scenes, keys);
}

struct Words {
    Application::Options options{.title = "Castles"};
    int frames = 0;
    std::string shot, recording;
    const TestScene* testScene = nullptr;
};

Words Read(int count, char** words) {
    Words read;
    auto next = [&](int& i) {
        if (i + 1 >= count) throw std::invalid_argument(std::string(words[i]) + " needs a value");
        return words[++i];
    };
    for (int i = 1; i < count; ++i) {
        std::string word = words[i];
        if (word == "--help" || word == "-h") {
            std::fputs(Help().c_str(), stdout);
            std::exit(0);
        } else if (word == "--headless") {
            read.options.mode = Gpu::Mode::Offscreen;
            if (read.frames == 0) read.frames = 60;
        } else if (word == "--frames") {
            read.frames = std::atoi(next(i));
        } else if (word == "--shot") {
            read.shot = next(i);
        } else if (word == "--record") {
            read.recording = next(i);
        } else if (word == "--gift") {
            LiveCDKController::cdKey = next(i);
        } else if (word == "--try") {
            read.testScene = &TestScene::Find(next(i));
        } else if (word == "--set") {
            WantedSettings::Add(next(i));
        } else if (word == "--size") {
            int width = 0, height = 0;
            if (std::sscanf(next(i), "%dx%d", &width, &height) != 2 || width < 320 || height < 240)
                throw std::invalid_argument("--size wants something like 1600x800");
            read.options.size = {float(width), float(height)};
        } else {
            throw std::invalid_argument("Unknown word: " + word + " (--help lists them)");
        }
    }
    return read;
}

// Says where it answers, and ends with the game.
void StartStandIn(const char* command) {
    FILE* standIn = popen(command, "r");
    char address[64];
    if (standIn && std::fscanf(standIn, "%63s", address) == 1) Mistvale::Endpoints::SetBase(address);
}

}  // namespace

int main(int count, char** words) try {
    Words read = Read(count, words);
    if (!OwnFiles::AreReadable("config") || !OwnFiles::AreReadable("sound/players")) return EXIT_FAILURE;
    OwnFiles::onUnreadable = [] { std::_Exit(EXIT_FAILURE); };
    // For the library that reaches the sound device. Whoever has named a file of their own keeps it.
    setenv("ALSOFT_CONF", (Paths::Content() / "sound/openal.conf").c_str(), 0);
    Application::Start(read.options);
    if (const auto castle = Image::LoadPng(Paths::Built() / "art/parts/icons/castle.png"))
        Application::SetIcon(*castle);
    if (Gpu::IsSoftware()) ParallaxResolutionScaler::sharpFrom = INFINITY;
    if (!read.recording.empty()) Loudspeaker::Mixer().Record(read.recording);
    if (read.options.mode == Gpu::Mode::Window) Loudspeaker::TurnOn();
    Mistvale::Impl::DesktopImplementation::setClipboard = Application::SetClipboard;
    Mistvale::Impl::DesktopImplementation::getClipboard = Application::Clipboard;
    Mistvale::Impl::DesktopImplementation::openPage = Application::OpenPage;
    if (const char* service = std::getenv("CASTLES_SERVICE")) Mistvale::Endpoints::SetBase(service);
    if (const char* second = std::getenv("CASTLES_CONFIG_HOST")) Mistvale::Endpoints::SetSecondConfigHost(second);
    const auto folder = TakePlayersFolder();
    // Not before: the last game may still be closing, and its own has the service's files as long.
    if (const char* command = std::getenv("CASTLES_STAND_IN"); command && folder) StartStandIn(command);
    if (folder) read.testScene ? read.testScene->Define() : DefineScenes();
    Scene::Load(0);

    if (read.frames == 0) {
        Application::Run();
    } else {
        Application::RunFrames(read.frames);
        if (!read.shot.empty()) Gpu::Capture().SavePng(read.shot);
        Application::Close();
    }
    Loudspeaker::TurnOff();
    Loudspeaker::Mixer().StopRecording();
    return folder ? 0 : 1;
} catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    return 1;
}
