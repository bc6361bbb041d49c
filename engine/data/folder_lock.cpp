#include "engine/data/folder_lock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <thread>

using namespace std::chrono_literals;

namespace {

// Whoever had the folder may have been ended a moment ago, and still be letting go: a game that closes waits three
// seconds for its last words to arrive.
constexpr auto patience = 4s;

bool Take(int file) {
    const auto end = std::chrono::steady_clock::now() + patience;
    while (flock(file, LOCK_EX | LOCK_NB) != 0) {
        // A file system that knows no locks must not keep anybody out.
        if (errno != EWOULDBLOCK) return true;
        if (std::chrono::steady_clock::now() > end) return false;
        std::this_thread::sleep_for(20ms);
    }
    return true;
}

}  // namespace

FolderLock::FolderLock(const std::filesystem::path& folder)
    : file(open((folder / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)) {
    if (file < 0)
        throw std::filesystem::filesystem_error("no lock", folder, std::error_code(errno, std::generic_category()));
    isHeld = Take(file);
}

FolderLock::~FolderLock() { close(file); }
