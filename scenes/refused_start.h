#pragma once
#include <memory>

class FolderLock;

// Takes the player's folder for this game alone, as long as it keeps what this gives. Where that
// can't be, because another game has the folder or nothing can be saved there, it gives none, and
// defines a first scene that says why and leads out.
std::unique_ptr<FolderLock> TakePlayersFolder();
