#pragma once

#include <string>

// The names of the pictures that castles are built from. Every level has its own material, from planks to crystal.
namespace CastleArt {

constexpr int levels = 8;

// The sides on which a block joins its neighbours; it shows no rim there. Combine them with |.
enum Side : unsigned { left = 1, right = 2, up = 4, down = 8 };

// Sides that no picture was drawn for are logged, and the most similar picture takes their place.
std::string Wall(unsigned sides, int level);
std::string Topper(unsigned sides, int level);

// Anything else that comes once per level: "tower", "window", "roof_warm". Levels out of range give the nearest.
std::string Piece(const std::string& name, int level);

}  // namespace CastleArt
