#pragma once
#include <string>
#include <vector>

#include "engine/data/json.h"
#include "engine/draw/image.h"

// Many pictures on few sheets, and an index that tells where each one is.
struct Atlas {
    struct Picture {
        std::string name;
        Image image;
        std::string tag;  // the first tag of its SVG, which says how it is used: see docs/art.md
    };

    // Each picture's rim is repeated this far outwards, so that its neighbours don't shine
    // through, not even when all is drawn at a quarter of its size.
    static constexpr int Rim = 4;

    std::vector<Image> sheets;  // no larger than what lies on them
    Json::Array sprites;

    // On sheets of their own.
    void Add(const std::vector<Picture>& pictures, int sheetSide);
};

// Those that are seen together: the folders of each list, then each other folder. A large picture is a group by itself,
// at the end, so that it comes and goes alone.
std::vector<std::vector<Atlas::Picture>> Grouped(std::vector<Atlas::Picture> pictures,
                                                 const std::vector<std::vector<std::string>>& together);
