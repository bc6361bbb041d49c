// Packs the drawn pictures into atlases: atlas ART_FOLDER OUTPUT_FOLDER
//
// Reads OUTPUT/parts/*.png, and beside each its SVG for what is said there (see
// docs/art.md). Writes OUTPUT/sheets/N and OUTPUT/index.json:
//
//   {"sheets": [{"file": "sheets/0", "width": 2048, "height": 1320}],
//    "sprites": [{"name": "icons/coin", "sheet": 0, "x": 4, "y": 4, "w": 128, "h": 128,
//                 "pivot": [0.5, 0.5], "pixelsPerUnit": 100, "border": [0, 0, 0, 0]}]}
//
// x and y count from the upper left of the atlas, the pivot from the lower left of the
// sprite in parts of its size. The border is left, bottom, right and top, in pixels.
#include <algorithm>
#include <cstdio>

#include "engine/data/paths.h"
#include "engine/data/record.h"
#include "engine/draw/packed_picture.h"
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

static std::vector<std::vector<std::string>> LoadTogether(const fs::path& file) {
    return FromText<std::vector<std::vector<std::string>>>(ReadFile(file).value_or("[]"), file.string());
}

static const std::string& NameOf(const Json& sprite) { return sprite.Find("name")->As<std::string>(); }

int main(int count, char** words) try {
    if (count != 3) throw std::invalid_argument("atlas ART_FOLDER OUTPUT_FOLDER");
    const fs::path art = words[1], output = words[2];
    constexpr int sheetSide = 2040;  // no power of two, and so all sheets are alike for the driver's shaders
    Atlas atlas;
    for (const auto& group : Grouped(LoadPictures(art, output / "parts"), LoadTogether(art / "together.json")))
        atlas.Add(group, sheetSide);

    fs::remove_all(output / "sheets");
    fs::create_directories(output / "sheets");
    Json::Array sheets;
    for (const Image& sheet : atlas.sheets) {
        const std::string file = "sheets/" + std::to_string(sheets.size());
        WriteFile(output / file, PackedPicture::Pack(sheet));
        sheets.push_back(Json::Object{{"file", file}, {"width", sheet.width}, {"height", sheet.height}});
    }
    std::sort(atlas.sprites.begin(), atlas.sprites.end(),
              [](const Json& a, const Json& b) { return NameOf(a) < NameOf(b); });
    WriteFile(output / "index.json", Json(Json::Object{{"sheets", sheets}, {"sprites", atlas.sprites}}).Text());
} catch (const std::exception& e) {
    std::fprintf(stderr, "atlas: %s\n", e.what());
    return 1;
}
