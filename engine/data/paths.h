#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

// Where files lie on this computer.
namespace Paths {

// What the game is filled with; the variable CASTLES_CONTENT names another folder.
std::filesystem::path Content();
// What the build made of the content: pictures and sounds.
std::filesystem::path Built();
// What belongs to this player, made on first use and closed to everybody else. CASTLES_DATA names another folder.
std::filesystem::path UserData();

}  // namespace Paths

// None when there is no such file.
std::optional<std::string> ReadFile(const std::filesystem::path& path);
// A file of the game by its name, "config/effects.json": from the content, or else from the
// player's folder, where what came later lies.
std::optional<std::string> ReadResource(const std::string& name);
// Either the whole new file is there afterwards or the old one, even if the power fails.
// It is open to the same readers as the old one. Throws when it can't be written.
void WriteFile(const std::filesystem::path& path, std::string_view bytes);
