#include "tools/atlas/atlas.h"

#include <algorithm>
#include <map>
#include <regex>
#include <sstream>
#include <utility>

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

// What is clear takes the colour of what is next to it: smoothing mixes it into the edges, and black would leave a dark
// rim there. What is hardly seen has hardly a colour of its own.
Image WithColoursCarriedOutwards(Image image) {
    constexpr int farthest = 8, faint = 16;  // as far as smoothing looks at a quarter of the size
    struct Place {
        int x, y;
    };
    std::vector<Place> edge, next;
    std::vector<bool> isColoured(image.pixels.size());
    const auto add = [&](Place place) {
        isColoured[size_t(place.y) * size_t(image.width) + size_t(place.x)] = true;
        next.push_back(place);
    };
    const auto isMissing = [&](Place place) {
        return place.x >= 0 && place.x < image.width && place.y >= 0 && place.y < image.height &&
               !isColoured[size_t(place.y) * size_t(image.width) + size_t(place.x)];
    };
    for (int y = 0; y < image.height; ++y)
        for (int x = 0; x < image.width; ++x)
            if (image.At(x, y).a >= faint) add({x, y});
    for (int away = 0; away < farthest; ++away) {
        edge = std::exchange(next, {});
        for (auto [x, y] : edge)
            for (Place beside : {Place{x - 1, y}, {x + 1, y}, {x, y - 1}, {x, y + 1}}) {
                if (!isMissing(beside)) continue;
                const uint8_t opacity = image.At(beside.x, beside.y).a;
                image.At(beside.x, beside.y) = image.At(x, y);
                image.At(beside.x, beside.y).a = opacity;
                add(beside);
            }
    }
    return image;
}

void PasteWithRim(Image& sheet, const Image& image, int left, int top) {
    for (int y = -Atlas::Rim; y < image.height + Atlas::Rim; ++y)
        for (int x = -Atlas::Rim; x < image.width + Atlas::Rim; ++x)
            sheet.At(left + x, top + y) =
                image.At(std::clamp(x, 0, image.width - 1), std::clamp(y, 0, image.height - 1));
}

// The smaller sizes are whole as well then.
int WholeFours(int pixels) { return (pixels + 3) / 4 * 4; }

// What comes and goes as one: a folder, and of the units each with its parts. Few of them are in a battle.
std::string FamilyOf(const std::string& name) {
    return name.substr(0, name.rfind(name.starts_with("units/") ? '_' : '/'));
}

bool IsLarge(const Image& image) { return image.width * image.height > 300 * 300; }

}  // namespace

void Atlas::Add(const std::vector<Picture>& pictures, int sheetSide) {
    std::vector<PackedSize> sizes;
    for (const Picture& p : pictures) sizes.push_back({p.image.width + 2 * Rim, p.image.height + 2 * Rim});
    const auto places = Pack(sizes, sheetSide);
    std::vector<PackedSize> taken;
    for (size_t i = 0; i < places.size(); ++i) {
        const auto& [sheet, x, y] = places[i];
        taken.resize(std::max(taken.size(), size_t(sheet) + 1));
        PackedSize& whole = taken[size_t(sheet)];
        whole = {std::max(whole.width, x + sizes[i].width), std::max(whole.height, y + sizes[i].height)};
    }
    const size_t first = sheets.size();
    for (PackedSize size : taken) sheets.emplace_back(WholeFours(size.width), WholeFours(size.height));

    for (size_t i = 0; i < pictures.size(); ++i) {
        const auto& [name, image, tag] = pictures[i];
        const size_t sheet = first + size_t(places[i].sheet);
        const int left = places[i].x + Rim, top = places[i].y + Rim;
        PasteWithRim(sheets[sheet], WithColoursCarriedOutwards(image), left, top);
        sprites.push_back(Json::Object{{"name", name},
                                       {"sheet", int(sheet)},
                                       {"x", left},
                                       {"y", top},
                                       {"w", image.width},
                                       {"h", image.height},
                                       {"pivot", Numbers(tag, "data-pivot", {0.5, 0.5})},
                                       {"pixelsPerUnit", Numbers(tag, "data-ppu", {100})[0]},
                                       {"border", Numbers(tag, "data-border", {0, 0, 0, 0})}});
    }
}

std::vector<std::vector<Atlas::Picture>> Grouped(std::vector<Atlas::Picture> pictures,
                                                 const std::vector<std::vector<std::string>>& together) {
    std::map<std::string, size_t> listed;
    for (size_t i = 0; i < together.size(); ++i)
        for (const std::string& folder : together[i]) listed[folder] = i;
    std::map<std::pair<size_t, std::string>, std::vector<Atlas::Picture>> groups;
    for (Atlas::Picture& picture : pictures) {
        const std::string family = FamilyOf(picture.name);
        const auto list = listed.find(family);
        // First what is listed, then the large pictures of those folders, and then the rest.
        const size_t place = list == listed.end() ? 2 * together.size() : list->second;
        const auto group = IsLarge(picture.image) ? std::pair(together.size() + place, picture.name)
                           : list != listed.end() ? std::pair(place, std::string())
                                                  : std::pair(place, family);
        groups[group].push_back(std::move(picture));
    }
    std::vector<std::vector<Atlas::Picture>> inOrder;
    for (auto& [group, members] : groups) inOrder.push_back(std::move(members));
    return inOrder;
}
