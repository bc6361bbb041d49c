// The files of content/config/ as people leave them who change the game in a hurry: the log tells what is wrong, and
// where.
#include <gmock/gmock.h>

#include <regex>

#include "core/sound_players/sound_controller.h"
#include "engine/data/paths.h"
#include "service/stand_in.h"
#include "tests/scenes/game_scene.h"
#include "tests/scenes/program.h"

namespace fs = std::filesystem;
using testing::AllOf;
using testing::Contains;
using testing::HasSubstr;
using testing::Not;

namespace {

// The game's content, of which a test may change all but the pictures.
class ConfigFiles : public PlayerTest {
protected:
    ConfigFiles() {
        const fs::path usual = Paths::Content();
        fs::copy(usual, content, fs::copy_options::recursive);
        setenv("CASTLES_CONTENT", content.c_str(), 1);
    }
    ~ConfigFiles() override {
        unsetenv("CASTLES_CONTENT");
        fs::remove_all(content);
    }

    fs::path FileOf(const std::string& name) const { return content / "config" / name; }
    // The first of these words that stand there.
    void Replace(const std::string& file, const std::string& words, const std::string& others) const {
        std::string text = ReadFile(FileOf(file)).value();
        const size_t place = text.find(words);
        ASSERT_NE(place, std::string::npos) << file << " has no " << words;
        WriteFile(FileOf(file), text.replace(place, words.size(), others));
    }

    const fs::path content = fs::temp_directory_path() / ("castles-content-" + std::to_string(getpid()));
};

// Lists grow, and not only at their ends.
std::string InAnyPlace(const std::string& error) { return std::regex_replace(error, std::regex(R"(\[\d+\])"), "[]"); }

TEST_F(ConfigFiles, TellWhoIsCalledAndIsNotThere) {
    struct Slip {
        const char *file, *words, *others, *told;
    };
    const Slip slips[] = {
        {"store.json", R"("unitID": "Pyro")", R"("unitID": "Pyros")",
         "items[36].rewards[0].unitID: no unit is called Pyros"},
        {"store.json", R"("productID": "ravelok.gems.2")", R"("productID": "ravelok.gemz.2")",
         "items[1].productID: no product is called ravelok.gemz.2"},
        {"store.json", R"("kind": "gems", "name": "wood_3")", R"("kind": "gem", "name": "wood_3")",
         "items[13].kind: no kind is called gem"},
        {"store.json", R"("kind": "wildcards")", R"("kind": "wildcard")",
         "items[16].rewards[0].kind: no kind is called wildcard"},
        {"shop_shelves.json", R"("item": "coins_2")", R"("item": "coinz_2")",
         "shelves[1].tiles[2].item: no item of the shop is called coinz_2"},
        {"shop_shelves.json", R"("style": "shopWood")", R"("style": "shopWod")",
         "shelves[2].style: no style is called shopWod"},
        {"login_streak.json", R"("Fairy")", R"("Fary")", "collections[0].idUnitFinalReward: no unit is called Fary"},
        {"login_streak.json", R"({"amount": 4, "type": "Chest"})", R"({"amount": 14, "type": "Chest"})",
         "collections[1].loginStreakItemData[3].amount: no chest has this number"},
        {"arenas.json", R"("rewardType": "Chest")", R"("rewardType": "Coin")",
         "arenas[0].rewards[0].rewardType: Coin is nothing for here"},
        {"arenas.json", R"("cardUnitId": 1,)", R"("cardUnitId": 1001,)",
         "arenas[2].rewards[1].cardUnitId: no unit has the number 1001"},
        {"quests.json", R"("questSprite": "quests/rubble")", R"("questSprite": "quests/ruble")",
         "quests[1].questSprite: no picture is called quests/ruble"},
        {"quests.json", R"("quest_direct_hits")", R"("quest_direct_hit")",
         "quests[2].questDescription_LOC: no text is called quest_direct_hit"},
        {"units.json", R"("projectile": "WreckerBomb")", R"("projectile": "WreckerBom")",
         "units[0].projectile: no projectile is called WreckerBom"},
        {"units.json", R"("figure": "scout")", R"("figure": "scouts")",
         "units[1].figure: no picture is called portraits/scouts"},
        {"units.json", R"("cardID": "Bomber")", R"("cardID": "Wrecker")",
         "units[2].cardID: another one is called Wrecker"},
        {"units.json", R"("cardID": "InsectMaster")", R"("cardID": "InsectLord")",
         "ultimate units: no unit is called InsectMaster"},
        {"wheels.json", R"("ID": "TITAN")", R"("ID": "TITANIC")",
         "TITANIC carries no castle: scenes/castle/locomotion.cpp has no line for it"},
        {"chests.json", R"({"Arena": 7,)", R"({"Arena": 6,)", "Bronze: arena 6 has several rows"},
        {"chests.json", R"({"Arena": 25,)", R"({"Arena": 52,)", "Bronze: arena 25 has no row"},
        {"daily_wins.json", R"({"arena": 3,)", R"({"arena": 13,)", "arena 3 has no row"},
        {"projectiles.json", R"("shapes/round")", R"("shapes/rund")",
         "projectiles[1].cutShape: no shape is called shapes/rund"},
        {"deck_slots.json", R"("arenaIndexReq": 5)", R"("arenaIndexReq": 55)",
         "deckSlotRequirements[5].arenaIndexReq: no arena has the number 55"},
        {"chain_offers.json", R"("openJingle": "leaves")", R"("openJingle": "leafs")",
         "chains[0].openJingle: no sound is called leafs"},
        {"chain_offers.json", R"("productID": "ravelok.event.pack.3", )", "",
         "chains[0].steps[2].productID: a paid step sells a product"},
        {"event_schedule.json", R"("chainOffer_treasureHunt")", R"("chainOffer_treasurehunt")",
         "rotation[2]: no event is called chainOffer_treasurehunt"},
        {"notifications.json", R"("iconId": "icon_quest")", R"("iconId": "icon_quests")",
         "groups[3].iconId: no icon of reminders is called icon_quests"},
        {"starter_pack.json", R"("unitId": "Spike")", R"("unitId": "spike")",
         "days[0].rewards[0].unitId: no unit is called spike"},
        {"font_fallbacks.json", R"("languageCode": "KO")", R"("languageCode": "KR")",
         "overrides[1].languageCode: no language is called KR"},
        {"battle_effects.json", R"("parts": ["ring")", R"("parts": ["rings")",
         "effects[1].parts[0]: no part of effects is called rings"},
        {"profile_icons.json", R"("bundleId": "ravelok.special.offer")", R"("bundleId": "ravelok.special")",
         "icons[6].bundleId: no product is called ravelok.special"},
        {"profile_icons.json", R"("id": "king")", R"("id": "knight")", "icons[1].id: another one is called knight"},
        {"human_like_bots.json", R"("unitId": "Sniper")", R"("unitId": "Snipper")",
         "specialUnitConfig.specialUnits[0].unitId: no unit is called Snipper"},
    };
    for (const Slip& slip : slips) Replace(slip.file, slip.words, slip.others);
    Replace("effects.json", R"("name":"fire")", R"("name":"fires")");
    Replace("projectiles.json", R"("projectileName": "Graviter")", R"("projectileName": "Graviterr")");
    SceneObject::Create("Sounds")->Add<SoundController>();
    { const GameScene game; }
    auto errors = TakeErrors();
    std::ranges::transform(errors, errors.begin(), InAnyPlace);
    EXPECT_THAT(errors, Contains("No effect is called fire"));
    EXPECT_THAT(errors, Contains("field/combat/shots/kinds.cpp: no projectile is called Graviter"));
    EXPECT_THAT(errors, Not(Contains(HasSubstr("Building the scene")))) << "it has begun without something";
    for (const Slip& slip : slips) {
        const std::string place = std::string("config/") + slip.file + ": " + slip.told;
        EXPECT_THAT(errors, Contains(InAnyPlace(place))) << slip.words;
    }
}

// Nobody has to guess where a comma is missing, or why the game has ended.
TEST_F(ConfigFiles, EndTheGameInGoodOrderWhenNobodyCanReadThem) {
    StandIn service(content / "service");
    setenv("CASTLES_SERVICE", ("http://127.0.0.1:" + std::to_string(service.Start())).c_str(), 1);
    const fs::path log = content / "log";
    const auto play = [&](const char* frames) {
        return Program({Paths::Built() / "scenes/castles", "--headless", "--size", "400x300", "--frames", frames}, log)
            .Result();
    };
    const auto lastWord = [&] {
        const std::string told = ReadFile(log).value();
        return told.substr(told.rfind('\n', told.size() - 2) + 1);
    };
    std::vector<fs::path> files{content / "text/en.json"};  // what other languages lack is told in it
    for (const char* folder : {"config", "sound/players"})
        for (const auto& entry : fs::directory_iterator(content / folder))
            if (entry.path().extension() == ".json") files.push_back(entry.path());
    for (const fs::path& file : files) {
        const std::string name = file.filename().string(), whole = ReadFile(file).value();
        std::string slip = whole;
        slip.erase(slip.rfind("\":") + 1, 1);  // every file has one; a comma is as easily forgotten
        for (const std::string& damaged : {slip, std::string()}) {
            WriteFile(file, damaged);
            EXPECT_EQ(play("1"), EXIT_FAILURE) << name;
            EXPECT_THAT(lastWord(), AllOf(HasSubstr(name), HasSubstr("error at line")));
        }
        WriteFile(file, whole);
    }
    // Who isn't there at all, is something else or has nothing in it, is missed when somebody asks for it: at once, in
    // the menu, or never.
    for (const char* name : {"styles.json", "store.json", "forge.json", "wheels.json", "opponent_names.txt"}) {
        const std::string whole = ReadFile(FileOf(name)).value();
        for (const std::string left : {"", "[]", "{}"}) {
            left.empty() ? (void)fs::remove(FileOf(name)) : WriteFile(FileOf(name), left);
            const auto result = play("400");
            EXPECT_TRUE(result == EXIT_SUCCESS || result == EXIT_FAILURE) << name << ": " << result.value_or(0);
            if (result == EXIT_FAILURE) {
                EXPECT_THAT(lastWord(), HasSubstr(fs::path(name).stem().string()));
            }
        }
        WriteFile(FileOf(name), whole);
    }
    fs::remove(files.front());
    EXPECT_EQ(play("1"), EXIT_FAILURE);
    EXPECT_THAT(lastWord(), HasSubstr("en.json"));
    unsetenv("CASTLES_SERVICE");
}

}  // namespace
