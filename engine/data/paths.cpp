#include "engine/data/paths.h"

#include <fcntl.h>
#include <pwd.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <fstream>
#include <sstream>
#include <stdexcept>

namespace fs = std::filesystem;

namespace Paths {
namespace {

const char* Variable(const char* name) {
    const char* value = std::getenv(name);
    return value && *value ? value : nullptr;
}

// Who starts the game without telling it where the player is at home, as a service does, leaves that to the system.
fs::path Home() {
    if (const char* said = Variable("HOME")) return said;
    const passwd* user = getpwuid(getuid());
    return user && fs::is_directory(user->pw_dir) ? user->pw_dir : "/tmp";
}

fs::path UserFolder() {
    if (const char* said = Variable("CASTLES_DATA")) return said;
    if (const char* shared = Variable("XDG_DATA_HOME")) return fs::path(shared) / "castles";
    return Home() / ".local/share/castles";
}

// Whoever else uses this computer could learn the player's id there, and ask the service in their place. One that all
// share, as /tmp, stays open.
void CloseToOthers(const fs::path& folder) {
    std::error_code ignored;  // it belongs to somebody else
    if ((fs::status(folder, ignored).permissions() & fs::perms::sticky_bit) != fs::perms::none) return;
    fs::permissions(folder, fs::perms::group_all | fs::perms::others_all, fs::perm_options::remove, ignored);
}

}  // namespace

fs::path Content() {
    const char* said = Variable("CASTLES_CONTENT");
    return said ? said : CONTENT_FOLDER;
}

fs::path Built() {
    const char* said = Variable("CASTLES_BUILT");
    return said ? said : BUILD_FOLDER;
}

fs::path UserData() {
    fs::path folder = UserFolder();
    fs::create_directories(folder);
    CloseToOthers(folder);
    return folder;
}

}  // namespace Paths

std::optional<std::string> ReadFile(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file || fs::is_directory(path)) return std::nullopt;
    std::ostringstream bytes;
    bytes << file.rdbuf();
    return std::move(bytes).str();
}

std::optional<std::string> ReadResource(const std::string& name) {
    auto text = ReadFile(Paths::Content() / name);
    return text ? text : ReadFile(Paths::UserFolder() / name);
}

namespace {

bool WriteAll(int file, std::string_view bytes) {
    while (!bytes.empty()) {
        ssize_t count = write(file, bytes.data(), bytes.size());
        if (count < 0 && errno == EINTR) continue;
        if (count <= 0) return false;
        bytes.remove_prefix(size_t(count));
    }
    return true;
}

}  // namespace

void WriteFile(const fs::path& path, std::string_view bytes) {
    fs::path fresh = path;
    fresh += ".new";
    struct stat old {};
    mode_t rights = stat(path.c_str(), &old) == 0 ? old.st_mode & 0777 : 0666;
    unlink(fresh.c_str());  // what a killed program left may be open to more readers
    int file = open(fresh.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, rights);
    bool isWritten = file >= 0 && WriteAll(file, bytes);
    // The new name must not reach the disk before the bytes do.
    if (file >= 0) fsync(file), close(file);
    if (!isWritten) throw std::runtime_error("Can't write " + fresh.string());
    fs::rename(fresh, path);
}
