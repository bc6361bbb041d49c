#include "tools/atlas/atlas.h"

#include <algorithm>
#include <regex>
#include <sstream>

#include "tools/atlas/packer.h"

namespace {

// The numbers of an attribute such as data-pivot="0.5 0", or those given where it is absent.
Json::Array Numbers(const std::string& tag, const std::string& attribute, std::vector<double> numbers) {
    std::smatch found;
    if (std::regex_search(tag, found, std::regex(attribute + "=\"([^\"]*)\""))) {
        std::istringstream text(found[1]);
        for (double& number : numbers)
            if (!(text >> number))
                throw std::runtime_error(attribute + " needs " + std::to_string(numbers.size()) + " numbers");
    }
    return Json::Array(numbers.begin(), numbers.end());
}

void PasteWithRim(Image& sheet, const Image& image, int left, int top) {
    for (int y = -Atlas::Rim; y < image.height + Atlas::Rim; ++y)
        for (int x = -Atlas::Rim; x < image.width + Atlas::Rim; ++x)
            sheet.At(left + x, top + y) =
                image.At(std::clamp(x, 0, image.width - 1), std::clamp(y, 0, image.height - 1));
}

}  // namespace

Atlas::Atlas(const std::vector<Picture>& pictures, int sheetSide) {
    std::vector<PackedSize> sizes;
    for (const Picture& p : pictures) sizes.push_back({p.image.width + 2 * Rim, p.image.height + 2 * Rim});
    auto places = Pack(sizes, sheetSide);

    for (size_t i = 0; i < pictures.size(); ++i) {
        const auto& [name, image, tag] = pictures[i];
        auto [sheet, x, y] = places[i];
        if (size_t(sheet) >= sheets.size()) sheets.resize(size_t(sheet) + 1);
        bool isAlone = sizes[i].width > sheetSide || sizes[i].height > sheetSide;
        if (sheets[size_t(sheet)].pixels.empty())
            sheets[size_t(sheet)] = isAlone ? Image(sizes[i].width, sizes[i].height) : Image(sheetSide, sheetSide);
        PasteWithRim(sheets[size_t(sheet)], image, x + Rim, y + Rim);
        sprites.push_back(Json::Object{{"name", name},
                                       {"atlas", sheet},
                                       {"x", x + Rim},
                                       {"y", y + Rim},
                                       {"w", image.width},
                                       {"h", image.height},
                                       {"pivot", Numbers(tag, "data-pivot", {0.5, 0.5})},
                                       {"pixelsPerUnit", Numbers(tag, "data-ppu", {100})[0]},
                                       {"border", Numbers(tag, "data-border", {0, 0, 0, 0})}});
    }
}
