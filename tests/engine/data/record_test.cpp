// Records as texts: exactly which, since they are stored, hashed and compared.
#include "engine/data/record.h"

#include <gmock/gmock.h>

#include <random>

using testing::HasSubstr;

namespace {

enum class Side { Left, Right };
// Marks the end of the valid numbers: 1 is Right and 2 is refused.
constexpr Side LastNamed(Side) { return Side::Right; }

struct Coin {
    // Stands as "$type" in the text and tells which kind of a variant to read.
    static constexpr const char* Kind = "Coin";
    int amount = 1;
    static void Fields(auto& field) { field("amount", &Coin::amount); }
};
struct Chest {
    static constexpr const char* Kind = "Chest";
    std::string name;
    static void Fields(auto& field) { field("name", &Chest::name); }
};

// Has a field of nearly every sort a record can hold, with defaults that differ from the values in
// the text below, so that a skipped field would show.
struct Castle {
    std::string name = "none";
    std::optional<std::string> motto;
    float width = 1;
    double exact = 0.1;
    bool isMine = true;
    Side side = Side::Right;
    Vec2 place;
    DateTime built;
    std::vector<std::vector<int>> grid;
    std::vector<std::variant<Coin, Chest>> rewards;
    Color roof;

    float Area() const { return width * 2; }

    static void Fields(auto& field) {
        // The order of these calls is the order in the text, so moving one changes what is stored
        // and hashed.
        field("name", &Castle::name)("motto", &Castle::motto)("width", &Castle::width)("exact", &Castle::exact);
        field("isMine", &Castle::isMine)("side", &Castle::side)("place", &Castle::place)("built", &Castle::built);
        // Area is a method: it is written, 0.1 * 2 giving 0.2, but there is nothing to read it
        // back into, and its presence in a text does no harm.
        field("grid", &Castle::grid)("rewards", &Castle::rewards)("roof", &Castle::roof)("Area", &Castle::Area);
    }
};

const char* text =
    R"({"name":"Köln \"城\"\n","motto":null,"width":0.1,"exact":0.1,"isMine":false,"side":1,"place":{"x":1.0,"y":-2.5},)"
    R"("built":"2026-03-01T08:30:00.25","grid":[[1,2],[]],"rewards":[{"$type":"Chest","name":"big"},)"
    R"({"$type":"Coin","amount":5}],"roof":"#FFC93C","Area":0.2})";

TEST(Records, AreTheSameTextEveryTimeAndComeBack) {
    // The values follow the order of the members, not that of Fields.
    Castle castle{"Köln \"城\"\n",
                  {},
                  0.1f,
                  0.1,
                  false,
                  Side::Right,
                  {1, -2.5f},
                  DateTime(2026, 3, 1, 8, 30, 0, 250),
                  {{1, 2}, {}},
                  {Chest{"big"}, Coin{5}},
                  Color::Hex(0xFFC93C)};
    EXPECT_EQ(ToText(castle), text);
    EXPECT_EQ(ToText(FromText<Castle>(text)), text);
}

TEST(Records, KeepTheirDefaultsWhereATextIsSilent) {
    // Null leaves a plain text at its default, as if the name were absent. Unknown names are
    // passed over, whatever they contain.
    Castle castle = FromText<Castle>(R"({"unknown":[1,{}],"name":null,"width":3,"motto":"yes"})");
    EXPECT_EQ(castle.name, "none");
    EXPECT_EQ(castle.width, 3);
    EXPECT_EQ(castle.motto, "yes");
    EXPECT_TRUE(castle.isMine);
}

struct Shelf {
    // A default other than none, so that an absent name, which keeps Woody, can be told from null,
    // which clears it.
    std::optional<std::string> wheel = "Woody";
    OrderedMap<float> prices;
    static void Fields(auto& field) { field("wheel", &Shelf::wheel)("prices", &Shelf::prices); }
};

TEST(Records, ReadNoneAsNoneWhateverTheDefault) {
    EXPECT_EQ(FromText<Shelf>("{}").wheel, "Woody");
    EXPECT_EQ(FromText<Shelf>(R"({"wheel":null})").wheel, std::nullopt);
}

TEST(Records, KeepTheOrderOfMaps) {
    const char* text = R"({"wheel":null,"prices":{"z":100000.0,"a":0.00025,"m":-0.5,"b":2e+20}})";
    Shelf shelf = FromText<Shelf>(text);
    EXPECT_EQ(ToText(shelf), text);
    // Removing gives up the place: "a" comes back at the end, while "b" and "m" keep theirs when
    // they get new values. The order becomes z, m, b, a.
    shelf.prices.Remove("a");
    shelf.prices["b"] = 1;
    shelf.prices["a"] = 3;
    shelf.prices["m"] = 4;
    EXPECT_EQ(ToText(shelf), R"({"wheel":null,"prices":{"z":100000.0,"m":4.0,"b":1.0,"a":3.0}})");
}

TEST(Records, SayWhereATextIsWrong) {
    // The error is the file's name, the path to the value and the reason. Numbers fail at
    // different stages: 1e300 is a valid double but too large for the float width, while 1e999
    // exceeds a double and is refused as JSON.
    struct Case {
        const char *text, *error;
    };
    for (Case c : {
             Case{R"({"grid":[[1],[2,"x"]]})", "castles.json: grid[1][1]: expected a number"},
             Case{R"({"place":{"y":true}})", "castles.json: place.y: expected a number"},
             Case{R"({"side":0.5})", "castles.json: side: expected a whole number"},
             Case{R"({"side":"left"})", "castles.json: side: no value is called left"},
             Case{R"({"side":99999999999})", "castles.json: side: the number is too large"},
             Case{R"({"side":2})", "castles.json: side: no value has this number"},
             Case{R"({"width":1e300})", "castles.json: width: the number is too large"},
             Case{R"({"exact":1e999})", "castles.json: no JSON"},
             Case{R"({"rewards":[{"$type":"Bomb"}]})", "castles.json: rewards[0]: no kind is called Bomb"},
             Case{R"({"built":"soon"})", "castles.json: built: expected a date"},
             Case{R"({"roof":"#12"})", "castles.json: roof: expected a colour"},
             Case{R"([1])", "castles.json: expected an object"},
             Case{R"({"name":"a"} x)", "castles.json: no JSON"},
             Case{"", "castles.json: no JSON"},
             Case{"{\n  \"width\": 1\n  \"name\": \"a\"\n}", "castles.json: no JSON: parse error at line 3, column 8"},
         }) {
        try {
            FromText<Castle>(c.text, "castles.json");
            // Reached when nothing was thrown; without it such a case would pass unnoticed.
            ADD_FAILURE() << c.text;
        } catch (const JsonError& error) {
            EXPECT_THAT(error.what(), HasSubstr(c.error));
        }
    }
    EXPECT_EQ(FromText<Castle>(R"({"side":"Left"})").side, Side::Left);
    // Deep nesting must end in an error before it exhausts the stack.
    EXPECT_THROW(Json::Parse(std::string(100000, '[')), JsonError);
    // JSON has no way to write NaN.
    EXPECT_THROW(Json(double(NAN)).Text(), JsonError);
}

// Whatever happens to a text on its way, it gives an error or a record that can be kept.
TEST(Records, BearDamagedTexts) {
    // The fixed seed gives the same damage on every run, so a failure can be repeated.
    std::mt19937 chance(1);
    const std::string_view pieces[] = {"null",    "[",    "{",     "}", "\"", "1e39", "-9223372036854775809",
                                       "\\u0000", "\xff", "\"x\":"};
    int read = 0;
    for (int i = 0; i < 20000; ++i) {
        std::string damaged = text;
        // One to three changes of at most seven characters each leave most of the text, so its
        // size is never zero in the remainder.
        for (unsigned changes = 1 + chance() % 3; changes > 0; --changes)
            damaged.replace(chance() % damaged.size(), chance() % 8, pieces[chance() % std::size(pieces)]);
        try {
            std::string kept = ToText(FromText<Castle>(damaged));
            // The first reading may drop or replace things, but what was written after it must
            // come back unchanged.
            EXPECT_EQ(ToText(FromText<Castle>(kept)), kept) << damaged;
            ++read;
        } catch (const JsonError&) {
        }
    }
    // Makes sure that enough damaged texts were still readable for the check above to mean
    // something.
    EXPECT_GT(read, 100);
}

TEST(Records, CanBeReadAgainWithANameCutOffInTheMiddle) {
    Castle castle;
    // The ö takes two bytes in UTF-8 and this keeps the first. Writing puts U+FFFD in its place,
    // since half a character would make the text unreadable.
    castle.name = std::string("Köln").substr(0, 2);
    EXPECT_EQ(FromText<Castle>(ToText(castle)).name, "K\uFFFD");
}

TEST(Records, AreNotNeededToLookIntoADocument) {
    Json json = Json::Parse(R"({"b":"Y","a":5,"d":null,"c":[true,1.5,1e300]})");
    // A new name goes to the end, while "a" below keeps its place with its new value. The float is
    // written as 1.0, so it stays distinct from a whole number.
    json["e"] = 1.f;
    json["a"] = Json::Object();
    EXPECT_EQ(json.Text(), R"({"b":"Y","a":{},"d":null,"c":[true,1.5,1e+300],"e":1.0})");
    EXPECT_EQ(json.Find("z"), nullptr);
}

}  // namespace
