#include "engine/draw/sprite.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <future>
#include <map>
#include <semaphore>

#include "engine/base/log.h"
#include "engine/data/assets.h"
#include "engine/data/paths.h"
#include "engine/data/record.h"
#include "engine/draw/atlases.h"

namespace {

// What the build writes about its atlases.
struct SpriteEntry {
    std::string name;
    int atlas = 0;
    float x = 0, y = 0, w = 0, h = 0, pixelsPerUnit = 100;
    std::array<float, 2> pivot{0.5f, 0.5f};
    std::array<float, 4> border{};
    static void Fields(auto& field) {
        field("name", &SpriteEntry::name)("atlas", &SpriteEntry::atlas)("x", &SpriteEntry::x)("y", &SpriteEntry::y);
        field("w", &SpriteEntry::w)("h", &SpriteEntry::h)("pixelsPerUnit", &SpriteEntry::pixelsPerUnit);
        field("pivot", &SpriteEntry::pivot)("border", &SpriteEntry::border);
    }
};
struct AtlasIndex {
    std::vector<std::string> atlases;
    std::vector<SpriteEntry> sprites;
    static void Fields(auto& field) { field("atlases", &AtlasIndex::atlases)("sprites", &AtlasIndex::sprites); }
};

const AtlasIndex& BuiltPictures() {
    static const AtlasIndex index = [] {
        auto text = ReadFile(Paths::Built() / "art/index.json");
        if (!text) Log::Error("The build has left no pictures");
        return text ? FromText<AtlasIndex>(*text, "art/index.json") : AtlasIndex{};
    }();
    return index;
}

std::optional<Image> ReadAtlas(const std::string& file) { return Image::LoadPng(Paths::Built() / "art" / file); }

// Those that are being read beside the game.
std::map<std::string, std::future<std::optional<Image>>>& ComingAtlases() {
    static auto& atlases = *new std::map<std::string, std::future<std::optional<Image>>>;
    return atlases;
}

std::shared_ptr<Texture> LoadAtlas(const std::string& file) {
    auto coming = ComingAtlases().extract(file);
    auto image = coming ? coming.mapped().get() : ReadAtlas(file);
    if (!image) return nullptr;
    auto atlas = std::make_shared<Texture>(*image);
    atlas->AddSmallerSizes(*image);
    return atlas;
}

std::shared_ptr<const Sprite> LoadSprite(const std::string& name) {
    const AtlasIndex& built = BuiltPictures();
    auto found =
        std::find_if(built.sprites.begin(), built.sprites.end(), [&](const auto& entry) { return entry.name == name; });
    if (found == built.sprites.end()) return nullptr;
    const SpriteEntry& e = *found;
    auto sprite = std::make_shared<Sprite>();
    sprite->name = name;
    sprite->texture = Assets<Texture>::Load(built.atlases.at(size_t(e.atlas)));
    if (!sprite->texture) return nullptr;
    Vec2 atlas = sprite->texture->Size();
    // Upwards in the world is towards the first row of the image.
    sprite->uv = {e.x / atlas.x, (e.y + e.h) / atlas.y, e.w / atlas.x, -e.h / atlas.y};
    sprite->pixels = {e.w, e.h};
    sprite->pivot = {e.pivot[0], e.pivot[1]};
    sprite->pixelsPerUnit = e.pixelsPerUnit;
    sprite->left = e.border[0], sprite->bottom = e.border[1], sprite->right = e.border[2], sprite->top = e.border[3];
    return sprite;
}

}  // namespace

std::shared_ptr<const Sprite> Sprite::Of(std::shared_ptr<Texture> texture, float pixelsPerUnit) {
    auto sprite = std::make_shared<Sprite>();
    sprite->pixels = texture->Size();
    sprite->texture = std::move(texture);
    sprite->uv = {0, 1, 1, -1};
    sprite->pixelsPerUnit = pixelsPerUnit;
    return sprite;
}

std::shared_ptr<const Sprite> Sprite::Find(const std::string& name) {
    static const bool areLoadersSet = [] {
        Assets<Texture>::loader = LoadAtlas;
        Assets<const Sprite>::loader = LoadSprite;
        return true;
    }();
    (void)areLoadersSet;
    return Assets<const Sprite>::Load(name);
}

void Atlases::ReadAhead() {
    static std::counting_semaphore<> readers(4);  // the game itself wants to go on meanwhile
    for (const std::string& file : BuiltPictures().atlases)
        if (!ComingAtlases().contains(file))
            ComingAtlases()[file] = std::async(std::launch::async, [file] {
                readers.acquire();
                auto image = ReadAtlas(file);
                readers.release();
                return image;
            });
}

// `part` is a rectangle in fractions of the picture.
void Sprite::AddPart(Mesh& mesh, Rect area, Rect part, Color32 color) const {
    if (area.width <= 0 || area.height <= 0) return;
    mesh.AddQuad(area,
                 {uv.x + uv.width * part.x, uv.y + uv.height * part.y, uv.width * part.width, uv.height * part.height},
                 color);
}

void Sprite::AddStretched(Mesh& mesh, Rect area, Color32 color) const { AddPart(mesh, area, {0, 0, 1, 1}, color); }

void Sprite::AddSliced(Mesh& mesh, Rect area, float unit, Color32 color) const {
    // Borders that would overlap shrink together.
    float narrower = std::min({1.f, area.width / std::max(1e-6f, (left + right) * unit),
                               area.height / std::max(1e-6f, (bottom + top) * unit)});
    float scale = unit * narrower;
    const float xs[] = {area.x, area.x + left * scale, area.x + area.width - right * scale, area.x + area.width};
    const float ys[] = {area.y, area.y + bottom * scale, area.y + area.height - top * scale, area.y + area.height};
    const float us[] = {0, left / pixels.x, 1 - right / pixels.x, 1};
    const float vs[] = {0, bottom / pixels.y, 1 - top / pixels.y, 1};
    for (int y = 0; y < 3; ++y)
        for (int x = 0; x < 3; ++x)
            AddPart(mesh, Rect::FromCorners({xs[x], ys[y]}, {xs[x + 1], ys[y + 1]}),
                    Rect::FromCorners({us[x], vs[y]}, {us[x + 1], vs[y + 1]}), color);
}

void Sprite::AddTiled(Mesh& mesh, Rect area, float unit, Color32 color) const {
    constexpr int most = 128;  // each way: a mesh counts its vertices in 16 bits
    Vec2 tile = pixels * unit;
    int columns = std::min(most, int(std::ceil(area.width / tile.x))),
        rows = std::min(most, int(std::ceil(area.height / tile.y)));
    for (int y = 0; y < rows; ++y)
        for (int x = 0; x < columns; ++x) {
            Vec2 at = area.Min() + tile * Vec2{float(x), float(y)};
            Vec2 size{std::min(tile.x, area.Max().x - at.x), std::min(tile.y, area.Max().y - at.y)};
            AddPart(mesh, {at.x, at.y, size.x, size.y}, {0, 0, size.x / tile.x, size.y / tile.y}, color);
        }
}
