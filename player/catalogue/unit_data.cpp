#include "player/catalogue/unit_data.h"

#include "core/known_things.h"
#include "core/localization/localization.h"
#include "engine/base/class_state.h"
#include "engine/base/letters.h"
#include "engine/data/assets.h"
#include "engine/draw/sprite.h"
#include "player/catalogue/projectile_data.h"

namespace {

// A unit as the file tells it: what it shares with others by their names.
struct Row : UnitData {
    RarityType rarity{};
    std::string projectile;
    std::vector<UnitPlacementPosition> zones;

    static void Fields(auto& field) {
        field("cardID", &Row::cardID, Known::New(Known::Unit));
        field("figure", &Row::figure, Known::Picture.In("portraits/"));
        field("rarity", &Row::rarity)("projectile", &Row::projectile, Known::Projectile);
        field("unlockedAtArenaIndex", &Row::unlockedAtArenaIndex, Known::Arena)("isSoftPremium", &Row::isSoftPremium);
        field("isUnlockedInLoginStreak", &Row::isUnlockedInLoginStreak);
        field("isUnlockInStarterPack", &Row::isUnlockInStarterPack);
        field("health", &Row::health)("aimDistanceFactor", &Row::aimDistanceFactor);
        field("selectSound", &Row::selectSound)("hitSound", &Row::hitSound)("hitPitch", &Row::hitPitch);
        field("arenaFromWhereBotCanSelectUnit", &Row::arenaFromWhereBotCanSelectUnit, Known::Arena);
        field("botSelectOnlyIfOwned", &Row::botSelectOnlyIfOwned)("priorityWeight", &Row::priorityWeight);
        field("unitKillingPriorityWeight", &Row::unitKillingPriorityWeight);
        field("castleDestructionPriorityWeight", &Row::castleDestructionPriorityWeight);
        field("priorityWhenAntiMissileReady", &Row::priorityWhenAntiMissileReady);
        field("priorityWhenShieldActive", &Row::priorityWhenShieldActive);
        field("castleShotPreferenceStrength", &Row::castleShotPreferenceStrength);
        field("castleShotPreferences", &Row::castleShotPreferences);
        field("placementPreference", &Row::zones)("preferPlaceInFront", &Row::preferPlaceInFront);
        field("heightPreference", &Row::heightPreference)("heightAlignmentTolerance", &Row::heightAlignmentTolerance);
        field("heightPreferenceBoost", &Row::heightPreferenceBoost);
        field("heightNonPreferencePenalty", &Row::heightNonPreferencePenalty);
        field("applyHeightBoostToDestruction", &Row::applyHeightBoostToDestruction);
        field("applyHeightBoostToKilling", &Row::applyHeightBoostToKilling);
        field("applyHeightPenaltyToDestruction", &Row::applyHeightPenaltyToDestruction);
        field("applyHeightPenaltyToKilling", &Row::applyHeightPenaltyToKilling);
        field("menuDisplayYOffset", &Row::menuDisplayYOffset)("menuDisplayScale", &Row::menuDisplayScale);
    }

    void FindShared() {
        const std::string key = ToLower(cardID);
        unitName_LOC = "unit_name_" + key;
        unitDescription_LOC = "unit_description_" + key;
        unitName = Quillon::Distribution::Localization::GetTranslation(unitName_LOC, "EN");
        rarityDesign = RarityDesign::Of(rarity);
        for (UnitPlacementPosition zone : zones) placementPreference = placementPreference | zone;
        projectileData = ProjectileData::Find(projectile);
        unitIcon = questIcon = wholeBodyWhiteOutline = Sprite::Find("portraits/" + figure);
        if (isUnlockedInLoginStreak) wholeBodyWhiteOutline = Sprite::Find("units/" + figure + "_figure");
    }
};

struct File {
    std::vector<Row> units;
    static void Fields(auto& field) { field("units", &File::units, Known::New(Known::UnitNumber)); }
    void Check() const { OwnFiles::ExpectSome(units, "units"); }
};

struct Catalogue {
    std::shared_ptr<File> file;
    std::vector<Ref<UnitData>> units;
};
ClassState<Catalogue> catalogue;

}  // namespace

const std::vector<Ref<UnitData>>& UnitData::All() {
    if (!catalogue->units.empty()) return catalogue->units;
    catalogue->file = Assets<File>::Load("config/units");
    if (!catalogue->file) return catalogue->units;
    for (Row& row : catalogue->file->units) {
        row.FindShared();
        catalogue->units.push_back(&row);
    }
    return catalogue->units;
}
