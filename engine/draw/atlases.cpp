#include "engine/draw/atlases.h"

#include <algorithm>
#include <array>

#include "engine/base/log.h"
#include "engine/data/paths.h"
#include "engine/data/record.h"
#include "engine/draw/backstage.h"
#include "engine/draw/picture_sheet.h"

namespace {

// What the build writes about its sheets and the pictures on them.
struct SheetEntry {
    std::string file;
    int width = 0, height = 0;
    static void Fields(auto& field) {
        field("file", &SheetEntry::file)("width", &SheetEntry::width)("height", &SheetEntry::height);
    }
};
struct SpriteEntry {
    std::string name;
    int sheet = 0;
    float x = 0, y = 0, w = 0, h = 0, pixelsPerUnit = 100;
    std::array<float, 2> pivot{0.5f, 0.5f};
    std::array<float, 4> border{};
    static void Fields(auto& field) {
        field("name", &SpriteEntry::name)("sheet", &SpriteEntry::sheet)("x", &SpriteEntry::x)("y", &SpriteEntry::y);
        field("w", &SpriteEntry::w)("h", &SpriteEntry::h)("pixelsPerUnit", &SpriteEntry::pixelsPerUnit);
        field("pivot", &SpriteEntry::pivot)("border", &SpriteEntry::border);
    }
};
struct Index {
    std::vector<SheetEntry> sheets;
    std::vector<SpriteEntry> sprites;  // by name
    static void Fields(auto& field) { field("sheets", &Index::sheets)("sprites", &Index::sprites); }
};

const Index& Built() {
    static const Index index = [] {
        auto text = ReadFile(Paths::Built() / "art/index.json");
        if (!text) Log::Error("The build has left no pictures");
        return text ? FromText<Index>(*text, "art/index.json") : Index{};
    }();
    return index;
}

// None when the build has left no such picture.
const SpriteEntry* EntryOf(const std::string& name) {
    const auto& sprites = Built().sprites;
    const auto found = std::ranges::lower_bound(sprites, name, {}, &SpriteEntry::name);
    return found == sprites.end() || found->name != name ? nullptr : &*found;
}

// In the order in which players come to see them.
const std::vector<std::shared_ptr<PictureSheet>>& Sheets() {
    static auto& sheets = *new std::vector<std::shared_ptr<PictureSheet>>;
    if (sheets.empty())
        for (const SheetEntry& e : Built().sheets)
            sheets.push_back(std::make_shared<PictureSheet>(e.file, e.width, e.height));
    return sheets;
}

}  // namespace

bool Atlases::Has(const std::string& name) { return EntryOf(name); }

std::shared_ptr<const Sprite> Atlases::Find(const std::string& name) {
    const SpriteEntry* found = EntryOf(name);
    if (!found) return nullptr;
    const SpriteEntry& e = *found;
    auto sprite = std::make_shared<Sprite>();
    sprite->name = name;
    sprite->texture = Sheets().at(size_t(e.sheet));
    Vec2 sheet = sprite->texture->Size();
    // Upwards in the world is towards the first row of the image.
    sprite->uv = {e.x / sheet.x, (e.y + e.h) / sheet.y, e.w / sheet.x, -e.h / sheet.y};
    sprite->pixels = {e.w, e.h};
    sprite->pivot = {e.pivot[0], e.pivot[1]};
    sprite->pixelsPerUnit = e.pixelsPerUnit;
    sprite->left = e.border[0], sprite->bottom = e.border[1], sprite->right = e.border[2], sprite->top = e.border[3];
    return sprite;
}

void Atlases::LoadAhead() {
    PictureSheet::MakeRoom();
    for (const auto& sheet : Sheets()) sheet->PrepareBlurred();
    for (const auto& sheet : Sheets())
        if (sheet->IsMissed()) sheet->Prepare();
    if (Backstage::Waiting() > 3) return;
    const size_t free = PictureSheet::FreeRoom();
    for (const auto& sheet : Sheets())
        if (sheet->Bytes() <= free && sheet->Prepare()) return;
}
