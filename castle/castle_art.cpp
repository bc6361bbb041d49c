/*
 * Turns a set of joined sides and a level into the name of a picture. Walls and toppers exist only
 * for some sets of sides, so Joined first picks the nearest drawn set, and Piece then adds the
 * folder and the level.
 */
#include "castle/castle_art.h"

#include <algorithm>
#include <bit>
#include <span>

#include "engine/base/log.h"

namespace CastleArt {
namespace {

constexpr unsigned drawnWalls[] = {up | down,  left | up | down, right | up | down, left | right | up | down,
                                   right | up, left | up};
constexpr unsigned drawnToppers[] = {down, left | down, right | down, left | right | down};

// The order of the suffixes is fixed, and the file names have to follow it: up | left gives
// "wall_left_up".
std::string NameOf(const std::string& kind, unsigned sides) {
    std::string name = kind;
    if (sides & left) name += "_left";
    if (sides & right) name += "_right";
    if (sides & up) name += "_up";
    if (sides & down) name += "_down";
    return name;
}

// The popcount of the XOR is the number of sides that differ. For a wall with left | right | down,
// the set of all four differs in one side and the others in two or three, so it wins. On a tie the
// earlier entry of the list is taken, so reordering the lists can change pictures.
std::string Joined(const std::string& kind, std::span<const unsigned> drawn, unsigned sides, int level) {
    const unsigned nearest = *std::min_element(drawn.begin(), drawn.end(), [sides](unsigned a, unsigned b) {
        return std::popcount(a ^ sides) < std::popcount(b ^ sides);
    });
    if (nearest != sides) Log::Warning("CastleArt: there is no picture " + NameOf(kind, sides));
    return Piece(NameOf(kind, nearest), level);
}

}  // namespace

std::string Wall(unsigned sides, int level) { return Joined("wall", drawnWalls, sides, level); }
std::string Topper(unsigned sides, int level) { return Joined("topper", drawnToppers, sides, level); }

std::string Piece(const std::string& name, int level) {
    return "castle/" + name + "_" + std::to_string(std::clamp(level, 1, levels));
}

}  // namespace CastleArt
