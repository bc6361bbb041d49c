#include "engine/data/paths.h"

#include <fcntl.h>
#include <unistd.h>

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
    fs::path folder;
    if (const char* said = Variable("CASTLES_DATA"))
        folder = said;
    else if (const char* shared = Variable("XDG_DATA_HOME"))
        folder = fs::path(shared) / "castles";
    else
        folder = fs::path(Variable("HOME") ? Variable("HOME") : "/tmp") / ".local/share/castles";
    fs::create_directories(folder);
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
    return text ? text : ReadFile(Paths::UserData() / name);
}

void WriteFile(const fs::path& path, std::string_view bytes) {
    fs::path fresh = path;
    fresh += ".new";
    std::ofstream file(fresh, std::ios::binary);
    file.write(bytes.data(), std::streamsize(bytes.size()));
    file.close();
    if (!file) throw std::runtime_error("Can't write " + fresh.string());
    // The new name must not reach the disk before the bytes do.
    int bytesOnDisk = open(fresh.c_str(), O_RDONLY);
    fsync(bytesOnDisk);
    close(bytesOnDisk);
    fs::rename(fresh, path);
}
