#include "home/retention/desktop_notes.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <sstream>

#include "engine/data/assets.h"
#include "engine/data/paths.h"
#include "engine/draw/gpu.h"

namespace {

constexpr const char* timerName = "castles-reminder-";

std::string Program(const std::string& name) {
    const char* path = std::getenv("PATH");
    std::istringstream folders(path ? path : "");
    for (std::string folder; std::getline(folders, folder, ':');)
        if (std::string program = folder + "/" + name; access(program.c_str(), X_OK) == 0) return program;
    return "";
}

// The game doesn't wait for it. Those that have ended are let go with the next one.
void Run(std::vector<std::string> words) {
    static std::vector<pid_t> running;
    std::erase_if(running, [](pid_t child) { return waitpid(child, nullptr, WNOHANG) != 0; });
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    posix_spawn_file_actions_t silence;
    posix_spawn_file_actions_init(&silence);
    for (int stream : {STDOUT_FILENO, STDERR_FILENO})
        posix_spawn_file_actions_addopen(&silence, stream, "/dev/null", O_WRONLY, 0);
    if (pid_t child = 0; posix_spawn(&child, arguments[0], &silence, nullptr, arguments.data(), environ) == 0)
        running.push_back(child);
    posix_spawn_file_actions_destroy(&silence);
}

std::vector<std::string> Note(const DesktopNotes::Reminder& reminder) {
    static const auto config = Assets<LocalNotificationController::Catalogue>::Load("config/notifications");
    std::vector<std::string> words{Program("notify-send"), "--app-name=Castles"};
    if (const auto icon = config->icons.find(reminder.largeIcon); icon != config->icons.end())
        words.push_back("--icon=" +
                        std::filesystem::absolute(Paths::Content() / "art" / (icon->second + ".svg")).string());
    // No text is taken for an option.
    words.insert(words.end(), {"--", reminder.title, reminder.message});
    return words;
}

}  // namespace

bool DesktopNotes::AreThere() { return !Program("notify-send").empty(); }

void DesktopNotes::Show(const Reminder& reminder) {
    if (Gpu::Window() && AreThere()) Run(Note(reminder));
}

void DesktopNotes::ShowLater(const std::vector<Reminder>& reminders) {
    const std::string program = Program("systemd-run");
    if (!Gpu::Window() || program.empty() || !AreThere()) return;
    for (size_t i = 0; i < reminders.size(); ++i) {
        std::vector<std::string> words{program,
                                       "--user",
                                       "--quiet",
                                       "--collect",
                                       "--unit=" + std::string(timerName) + std::to_string(i),
                                       "--on-calendar=" + reminders[i].fireTime.Text("yyyy-MM-dd HH:mm:ss")};
        std::ranges::move(Note(reminders[i]), std::back_inserter(words));
        Run(std::move(words));
    }
}

void DesktopNotes::Forget() {
    const std::string program = Program("systemctl");
    if (Gpu::Window() && !program.empty())
        Run({program, "--user", "--quiet", "stop", std::string(timerName) + "*.timer"});
}
