#include "player/catalogue/projectile_data.h"

#include <vector>

#include "core/known_things.h"
#include "core/sound_players/sound_controller.h"
#include "core/sound_players/sound_controller_secondary.h"
#include "engine/base/class_state.h"
#include "engine/base/log.h"
#include "engine/data/assets.h"

using Sound = ProjectileData::Sound;

// Of either player of sounds.
template <>
struct records::Form<Sound> {
    static void Read(const Json& json, Sound& sound) {
        const auto& name = json.As<std::string>();
        if (auto usual = ValueCalled<SoundType>(name))
            sound = *usual;
        else if (auto special = ValueCalled<SoundTypeSecondary>(name))
            sound = *special;
        else
            throw JsonError("no sound is called " + name);
    }
};

namespace {

// A kind as the file tells it: pictures by their names.
struct Row : ProjectileData {
    std::string icon, cutShape;

    static void Fields(auto& field) {
        field("projectileName", &Row::projectileName, Known::New(Known::Projectile));
        field("projectileDescription", &Row::projectileDescription);
        field("icon", &Row::icon, Known::Picture)("amount", &Row::amount)("timeBetweenSpawn", &Row::timeBetweenSpawn);
        field("minMaxForce", &Row::minMaxForce)("gravityScale", &Row::gravityScale)("drag", &Row::drag);
        field("mass", &Row::mass)("minMaxAngleRandomness", &Row::minMaxAngleRandomness)("damage", &Row::damage);
        field("explosionRadius", &Row::explosionRadius)("checkerDistance", &Row::checkerDistance);
        field("cutShape", &Row::cutShape, Known::Shape)("particleType", &Row::particleType);
        field("projectileParticleType", &Row::projectileParticleType)("impactFeedbackType", &Row::impactFeedbackType);
        field("radiusPerHelperLevel", &Row::radiusPerHelperLevel)("turning", &Row::turning)("trail", &Row::trail);
        field("smokes", &Row::smokes)("sounds", &Row::sounds);
    }
};

struct File {
    std::vector<Row> projectiles;
    static void Fields(auto& field) { field("projectiles", &File::projectiles); }
    void Check() const { OwnFiles::ExpectSome(projectiles, "projectiles"); }
};

std::filesystem::path ShapeFile(const std::string& name) { return Paths::Built() / "art/parts" / (name + ".png"); }

using Kinds = std::map<std::string, std::shared_ptr<ProjectileData>>;

Kinds Read() {
    Kinds kinds;
    std::map<std::string, std::shared_ptr<const Image>> shapes;
    Known::Add(Known::Shape, [](const std::string& name) { return std::filesystem::exists(ShapeFile(name)); });
    const auto file = Assets<File>::Load("config/projectiles");
    if (!file) return kinds;
    for (const Row& row : file->projectiles) {
        if (row.cutShape.empty()) Log::Error("config/projectiles.json: " + row.projectileName + " has no cutShape");
        auto data = std::make_shared<ProjectileData>(row);
        if (!row.icon.empty()) data->unitIcon = Sprite::Find(row.icon);
        auto& shape = shapes[row.cutShape];
        if (!shape) shape = std::make_shared<Image>(Image::LoadPng(ShapeFile(row.cutShape)).value_or(Image(1, 1)));
        data->desShape = shape;
        kinds[row.projectileName] = data;
    }
    return kinds;
}

ClassState<Kinds> all;

}  // namespace

const Kinds& ProjectileData::All() {
    if (all->empty()) *all = Read();
    return *all;
}

std::shared_ptr<ProjectileData> ProjectileData::Find(const std::string& name) {
    auto found = All().find(name);
    if (found != All().end()) return found->second;
    Log::Error("There is no projectile called " + name);
    return All().empty() ? nullptr : All().begin()->second;
}
