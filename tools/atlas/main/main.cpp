// Packs the drawn pictures into atlases: atlas ART_FOLDER OUTPUT_FOLDER
//
// Reads OUTPUT/parts/*.png, and beside each its SVG for what is said there (see
// docs/art.md). Writes OUTPUT/atlas-N.png and OUTPUT/index.json.
#include <algorithm>
#include <cstdio>
#include <regex>

#include "engine/data/json.h"
#include "engine/data/paths.h"
#include "engine/draw/image.h"
#include "tools/atlas/packer.h"

namespace fs = std::filesystem;

namespace {

constexpr int sheetSide = 2048;
constexpr int padding = 2;  // the rim is repeated outwards, so that neighbours never shine through

struct Picture {
    std::string name;
    Image image;
    std::string svg;
};

// The numbers of an attribute such as data-pivot="0.5 0".
Json::Array Numbers(const std::string& svg, const char* attribute, std::vector<double> absent) {
    std::smatch found;
    if (std::regex_search(svg, found, std::regex(std::string(attribute) + "=\"([^\"]*)\""))) {
        std::string text = found[1];
        std::regex number("[-0-9.]+");
        absent.clear();
        for (std::sregex_iterator it(text.begin(), text.end(), number), end; it != end; ++it) absent.push_back(std::stod(it->str()));
    }
    return Json::Array(absent.begin(), absent.end());
}

std::vector<Picture> LoadPictures(const fs::path& art, const fs::path& parts) {
    std::vector<Picture> pictures;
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

void Paste(Image& sheet, const Image& image, int left, int top) {
    for (int y = -padding; y < image.height + padding; ++y)
        for (int x = -padding; x < image.width + padding; ++x) {
            int toX = left + x, toY = top + y;
            if (toX < 0 || toY < 0 || toX >= sheet.width || toY >= sheet.height) continue;
            sheet.At(toX, toY) = image.At(std::clamp(x, 0, image.width - 1), std::clamp(y, 0, image.height - 1));
        }
}

}  // namespace

int main(int count, char** words) try {
    if (count != 3) throw std::invalid_argument("atlas ART_FOLDER OUTPUT_FOLDER");
    fs::path output = words[2];
    auto pictures = LoadPictures(words[1], output / "parts");

    std::vector<PackedSize> sizes;
    for (const Picture& p : pictures) sizes.push_back({p.image.width + 2 * padding, p.image.height + 2 * padding});
    auto places = Pack(sizes, sheetSide);

    std::vector<Image> sheets;
    Json::Array sprites;
    for (size_t i = 0; i < pictures.size(); ++i) {
        const auto& [name, image, svg] = pictures[i];
        PackedPlace place = places[i];
        bool isAlone = sizes[i].width > sheetSide || sizes[i].height > sheetSide;
        if (size_t(place.sheet) >= sheets.size()) sheets.resize(size_t(place.sheet) + 1);
        Image& sheet = sheets[size_t(place.sheet)];
        if (sheet.pixels.empty()) sheet = isAlone ? Image(sizes[i].width, sizes[i].height) : Image(sheetSide, sheetSide);
        Paste(sheet, image, place.x + padding, place.y + padding);
        sprites.push_back(Json::Object{{"name", name},
                                       {"atlas", place.sheet},
                                       {"x", place.x + padding},
                                       {"y", place.y + padding},
                                       {"w", image.width},
                                       {"h", image.height},
                                       {"pivot", Numbers(svg, "data-pivot", {0.5, 0.5})},
                                       {"pixelsPerUnit", Numbers(svg, "data-ppu", {100})[0]},
                                       {"border", Numbers(svg, "data-border", {0, 0, 0, 0})}});
    }
    Json::Array files;
    for (size_t i = 0; i < sheets.size(); ++i) {
        std::string file = "atlas-" + std::to_string(i) + ".png";
        sheets[i].SavePng(output / file);
        files.push_back(file);
    }
    WriteFile(output / "index.json", Json(Json::Object{{"atlases", files}, {"sprites", sprites}}).Text());
} catch (const std::exception& e) {
    std::fprintf(stderr, "atlas: %s\n", e.what());
    return 1;
}
