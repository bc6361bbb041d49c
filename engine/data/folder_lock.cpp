#include "engine/data/folder_lock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

FolderLock::FolderLock(const std::filesystem::path& folder)
    : file(open((folder / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)) {
    if (file < 0)
        throw std::filesystem::filesystem_error("no lock", folder, std::error_code(errno, std::generic_category()));
    // A file system that knows no locks must not keep anybody out.
    isHeld = flock(file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

FolderLock::~FolderLock() { close(file); }
