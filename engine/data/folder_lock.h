#pragma once
#include <filesystem>

// Keeps a folder for one process alone, until this object or its process ends, however it ends.
class FolderLock {
public:
    // Throws std::filesystem::filesystem_error when nothing can be written there.
    explicit FolderLock(const std::filesystem::path& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;

    // Not when another process has the folder.
    bool IsHeld() const { return isHeld; }

private:
    int file;
    bool isHeld;
};
