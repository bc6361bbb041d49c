#include "home/retention/desktop_notes.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <sstream>

#include "engine/base/device_clock.h"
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

// Here the desktop's numbers of shown notes are kept: in the folder of the player's session, since they mean nothing to
// the next one. Where it is missing, or others can write there too, none are.
std::string ShownNotes() {
    const char* variable = std::getenv("XDG_RUNTIME_DIR");
    const std::filesystem::path session = variable ? variable : "";
    std::error_code isMissing;
    const auto rights = std::filesystem::status(session, isMissing).permissions();
    const bool isOwn = (rights & std::filesystem::perms::others_write) == std::filesystem::perms::none;
    return isOwn ? session / "castles-reminders" : "/dev/null";
}

std::vector<std::string> Note(const DesktopNotes::Reminder& reminder) {
    // Older programs can't tell the number: there a note stays until the player takes it away.
    static constexpr const char* show = R"(shown=$1; shift; "$0" --print-id "$@" >>"$shown" || "$0" "$@")";
    const auto& config = Assets<LocalNotificationController::Catalogue>::Keep("config/notifications");
    std::vector<std::string> words{"/bin/sh", "-c", show, Program("notify-send"), ShownNotes(), "--app-name=Castles"};
    if (const auto icon = config.icons.find(reminder.largeIcon); icon != config.icons.end())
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
        if (i + 1 < reminders.size()) {
            // After a sleep all timers end at once, and only the latest reminder comes.
            const DateTime end = DeviceClock::ToUtc(reminders[i].EndBefore(reminders[i + 1]));
            words.insert(words.end(), {"/bin/sh", "-c", R"([ $(date +%s) -ge "$0" ] || exec "$@")",
                                       std::to_string(int64_t(end.ToUnix()))});
        }
        std::ranges::move(Note(reminders[i]), std::back_inserter(words));
        Run(std::move(words));
    }
}

void DesktopNotes::Forget() {
    if (!Gpu::Window()) return;
    if (const std::string program = Program("systemctl"); !program.empty())
        Run({program, "--user", "--quiet", "stop", std::string(timerName) + "*.timer"});
    const std::string program = Program("busctl"), shown = ReadFile(ShownNotes()).value_or("");
    if (program.empty() || shown.empty()) return;
    unlink(ShownNotes().c_str());
    std::istringstream numbers(shown);
    const std::string desktop = "org.freedesktop.Notifications";
    for (std::string number; numbers >> number;)
        Run({program, "--user", "call", desktop, "/org/freedesktop/Notifications", desktop, "CloseNotification", "u",
             number});
}
