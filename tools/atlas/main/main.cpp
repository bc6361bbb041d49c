// Packs the drawn pictures into atlases: atlas ART_FOLDER OUTPUT_FOLDER
//
// Reads OUTPUT/parts/*.png, and beside each its SVG for what is said there (see
// docs/art.md). Writes OUTPUT/atlas-N.png and OUTPUT/index.json:
//
//   {"atlases": ["atlas-0.png"],
//    "sprites": [{"name": "icons/coin", "atlas": 0, "x": 4, "y": 4, "w": 128, "h": 128,
//                 "pivot": [0.5, 0.5], "pixelsPerUnit": 100, "border": [0, 0, 0, 0]}]}
//
// x and y count from the upper left of the atlas, the pivot from the lower left of the
// sprite in parts of its size. The border is left, bottom, right and top, in pixels.
#include <algorithm>
#include <cstdio>

#include "engine/data/paths.h"
#include "tools/atlas/atlas.h"

namespace fs = std::filesystem;

static std::vector<Atlas::Picture> LoadPictures(const fs::path& art, const fs::path& parts) {
    std::vector<Atlas::Picture> pictures;
    for (const auto& entry : fs::recursive_directory_iterator(parts)) {
        if (entry.path().extension() != ".png") continue;
        fs::path name = entry.path().lexically_relative(parts).replace_extension();
        auto svg = ReadFile((art / name).replace_extension(".svg"));
        if (!svg) continue;  // deleted since it was drawn
        auto image = Image::LoadPng(entry.path());
        if (!image) throw std::runtime_error("Can't read " + entry.path().string());
        pictures.push_back({name.generic_string(), std::move(*image), svg->substr(0, svg->find('>'))});
    }
    std::sort(pictures.begin(), pictures.end(), [](auto& a, auto& b) { return a.name < b.name; });
    return pictures;
}

int main(int count, char** words) try {
    if (count != 3) throw std::invalid_argument("atlas ART_FOLDER OUTPUT_FOLDER");
    fs::path output = words[2];
    Atlas atlas(LoadPictures(words[1], output / "parts"), 2048);

    Json::Array files;
    for (const Image& sheet : atlas.sheets) {
        std::string file = "atlas-" + std::to_string(files.size()) + ".png";
        sheet.SavePng(output / file);
        files.push_back(file);
    }
    WriteFile(output / "index.json", Json(Json::Object{{"atlases", files}, {"sprites", atlas.sprites}}).Text());
} catch (const std::exception& e) {
    std::fprintf(stderr, "atlas: %s\n", e.what());
    return 1;
}
