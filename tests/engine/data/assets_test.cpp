/*
 * Writes small JSON files, loads them by name as records and compares the errors word for word.
 * The fixture points the content and player folders into a temporary one before a test begins.
 * Taking the errors also clears them, so each check sees what was reported since the last one. A
 * wrong value costs that value and leaves its default, while a text that is no JSON gives no
 * record at all. Names used in one file are checked against those another file introduces,
 * whichever is read first.
 */
#include "engine/data/assets.h"

#include <gmock/gmock.h>

#include <cstdlib>

#include "tests/engine/object/world.h"

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

namespace {

class AssetsTest : public WorldTest {
protected:
    AssetsTest() {
        setenv("CASTLES_CONTENT", (folder / "content").c_str(), 1);
        setenv("CASTLES_DATA", (folder / "player").c_str(), 1);
        fs::create_directories(folder / "content");
    }
    ~AssetsTest() override {
        unsetenv("CASTLES_CONTENT");
        unsetenv("CASTLES_DATA");
        fs::remove_all(folder);
    }
    // The process number keeps tests that run side by side apart. The initializer runs before the
    // constructor's body, which already needs the path.
    fs::path folder = fs::temp_directory_path() / ("castles-assets-" + std::to_string(getpid()));
};

TEST_F(AssetsTest, AreSharedWhileInUse) {
    // Static, because the loader below captures nothing and could not reach a local count.
    static int loads = 0;
    Assets<std::string>::loader = [](const std::string& name) {
        ++loads;
        return name == "missing" ? nullptr : std::make_shared<std::string>(name);
    };
    auto first = Assets<std::string>::Load("click");
    EXPECT_EQ(Assets<std::string>::Load("click"), first);
    EXPECT_EQ(loads, 1);
    // This was the last pointer to the asset. The cache doesn't keep it alive, so the next request
    // runs the loader again and loads goes from 1 to 2.
    first = nullptr;
    auto later = Assets<std::string>::LoadLater("click");
    EXPECT_FALSE(later.IsDone());
    Frames(1);
    EXPECT_TRUE(later.IsDone());
    EXPECT_EQ(loads, 2);
    EXPECT_EQ(Assets<std::string>::Load("missing"), nullptr);
    EXPECT_EQ(TakeErrors().size(), 1u);
}

struct Wheel {
    int spokes = 8;
    static void Fields(auto& field) { field("spokes", &Wheel::spokes); }
};

// Oak lies in both folders and the content wins with 6 spokes over the player's 1. Iron is found
// with the player because the content has none.
TEST_F(AssetsTest, AreFoundInTheContentThenWithThePlayer) {
    WriteFile(folder / "content/oak.json", R"({"spokes":6})");
    WriteFile(Paths::UserData() / "oak.json", R"({"spokes":1})");
    WriteFile(Paths::UserData() / "iron.json", R"({"spokes":12})");
    EXPECT_EQ(Assets<Wheel>::Load("oak")->spokes, 6);
    EXPECT_EQ(Assets<Wheel>::Load("iron")->spokes, 12);
    EXPECT_EQ(Assets<Wheel>::Load("gone"), nullptr);
    EXPECT_EQ(TakeErrors(), std::vector<std::string>{"Loading gone: there is no Wheel of this name"});
}

// The gap is deliberate for the tests below: 1 and 2 lie before the last value but belong to no
// name, so "wood":2 is refused while 3 reads as Ash.
enum class Wood { Oak, Ash = 3 };
// The argument selects the overload for its type; its value is ignored.
constexpr Wood LastNamed(Wood) { return Wood::Ash; }

struct Cart {
    std::vector<Wheel> wheels;
    std::map<std::string, Wheel> spares;
    std::map<std::string, int> nails;
    std::optional<std::string> owner = "Ada";
    Wood wood = Wood::Oak;
    static void Fields(auto& field) {
        field("wheels", &Cart::wheels)("spares", &Cart::spares)("nails", &Cart::nails);
        field("owner", &Cart::owner)("wood", &Cart::wood);
    }
};

class Carts : public AssetsTest {
protected:
    // Always writes the same file, so a cart from an earlier call must be let go first, or the
    // cache hands it out again and the new text is never read.
    std::shared_ptr<Cart> load(const char* text) const {
        WriteFile(folder / "content/cart.json", text);
        return Assets<Cart>::Load("cart");
    }
};

TEST_F(Carts, TellWhatIsMistyped) {
    EXPECT_EQ(load(R"({"wheels":[{"spokes":6}],"spares":{"old":{"spokes":5}},"wood":"Ash"})")->wood, Wood::Ash);
    EXPECT_EQ(load(R"({"nails":{"long":40,"short":9},"wood":3})")->wood, Wood::Ash);
    EXPECT_EQ(TakeErrors(), std::vector<std::string>());

    // Names must match in case, so "Spokes" is unknown. A second "wood" in the same object is
    // reported like an unknown name.
    EXPECT_TRUE(load(R"({"wheels":[{},{"spoke":6}],"spares":{"old":{"Spokes":5}},"wod":"Ash","wood":0,"wood":3})"));
    EXPECT_EQ(TakeErrors(), (std::vector<std::string>{"cart.json: wheels[1].spoke: nobody asks for this",
                                                      "cart.json: spares.old.Spokes: nobody asks for this",
                                                      "cart.json: wod: nobody asks for this",
                                                      "cart.json: wood: nobody asks for this"}));
}

TEST_F(Carts, LoseOnlyWhatIsWrong) {
    // The 5 is no wheel but still takes its place in the list: the size stays 3 and the wheel with
    // 6 spokes stays at index 2. "many" leaves the default of 8.
    auto cart = load(R"({"wheels":[{"spokes":"many"},5,{"spokes":6}],"nails":[],"owner":7,"wood":"Pine"})");
    ASSERT_EQ(cart->wheels.size(), 3u);
    EXPECT_EQ(cart->wheels[0].spokes, 8);
    EXPECT_EQ(cart->wheels[2].spokes, 6);
    EXPECT_EQ(cart->owner, "Ada");
    EXPECT_EQ(TakeErrors(), (std::vector<std::string>{
                                "cart.json: wheels[0].spokes: expected a number",
                                "cart.json: wheels[1]: expected an object", "cart.json: nails: expected an object",
                                "cart.json: owner: expected a text", "cart.json: wood: no value is called Pine"}));
    // Without this the next load would return the cart still held here.
    cart = nullptr;
    EXPECT_EQ(load(R"({"wood":2})")->wood, Wood::Oak);
    EXPECT_EQ(load("[]")->wood, Wood::Oak);
    EXPECT_FALSE(load(R"({"wood": "Ash")"));
    const auto errors = TakeErrors();
    ASSERT_EQ(errors.size(), 3u);
    EXPECT_EQ(errors[0], "cart.json: wood: no value has this number");
    EXPECT_EQ(errors[1], "cart.json: expected an object");
    // Just the beginning is compared, since the rest is the parser's own wording.
    EXPECT_EQ(errors[2].find("Loading cart: cart.json: no JSON: parse error at line 1"), 0u) << errors[2];
}

// These texts begin the errors; the missing name or number is appended, as in "no horse is called
// Bob".
constexpr Known::Kind horse{"no horse is called"}, stall{"no stall has the number"};

struct Horse {
    std::string name;
    Wood saddle = Wood::Oak;
    static void Fields(auto& field) {
        // With Known::New a field introduces names that others may use, and a second use of one is
        // an error. Except refuses a value the enum itself allows.
        field("name", &Horse::name, Known::New(horse))("saddle", &Horse::saddle, Except(Wood::Ash));
    }
};

struct Stable {
    std::vector<Horse> stalls;
    // A list introduces its indexes: two stalls make 0 and 1 known, so stall 2 is missing.
    static void Fields(auto& field) { field("stalls", &Stable::stalls, Known::New(stall)); }
};

struct Journey {
    std::string horse;
    std::vector<std::string> others;
    int stall = -1;
    static void Fields(auto& field) {
        // The leading colons are needed, since inside this struct a plain horse means the member.
        field("horse", &Journey::horse, ::horse)("others", &Journey::others, ::horse);
        field("stall", &Journey::stall, ::stall);
    }
};

// The one who calls may be read first, or last. Who calls nobody has nobody to miss.
TEST_F(AssetsTest, TellWhoIsCalledAndIsNotThere) {
    const auto plan = [&](const char* file, const char* text) { WriteFile(folder / "content" / file, text); };
    plan("early.json", R"({"horse":"Ada","others":["Bob","Ad","Eve"],"stall":2})");
    plan("late.json", R"({"horse":"Eva","others":["Eve",""],"stall":1})");
    plan("rest.json", R"({"horse":"","stall":-1})");
    plan("stable.json", R"({"stalls":[{"name":"Ada","saddle":"Ash"},{"name":"Eve"}]})");
    // No stable has been read yet, so nobody can say who is missing, and the journey loads without
    // an error. Reading the stable below settles it: Ada and Eve are found, while Bob, Ad and
    // stall 2 are reported under early.json.
    EXPECT_TRUE(Assets<Journey>::Load("early"));
    EXPECT_EQ(TakeErrors(), std::vector<std::string>());
    EXPECT_TRUE(Assets<Stable>::Load("stable"));
    EXPECT_THAT(TakeErrors(), UnorderedElementsAre("stable.json: stalls[0].saddle: Ash is nothing for here",
                                                   "early.json: others[0]: no horse is called Bob",
                                                   "early.json: others[1]: no horse is called Ad",
                                                   "early.json: stall: no stall has the number 2"));
    // The stable is known by now, so Eva is reported at once. An empty name and -1 call nobody.
    EXPECT_TRUE(Assets<Journey>::Load("late") && Assets<Journey>::Load("rest"));
    EXPECT_THAT(TakeErrors(), ElementsAre("late.json: horse: no horse is called Eva"));

    plan("stable.json", R"({"stalls":[{"name":"Ada"},{"name":"Ada"}]})");
    // Reading the file again replaces the names it gave before. Otherwise the Ada in stalls[0]
    // would already clash with her former self.
    EXPECT_TRUE(Assets<Stable>::Load("stable"));
    EXPECT_THAT(TakeErrors(), ElementsAre("stable.json: stalls[1].name: another one is called Ada"));
}

TEST_F(AssetsTest, EndTheGameWhenNobodyCanReadThem) {
    int ends = 0;
    // Holds a reference to a local variable, so it must be replaced before the test returns.
    OwnFiles::onUnreadable = [&] { ++ends; };
    for (const char* text : {"[]", "", "{\"spokes\": 6,}", "7"}) {
        WriteFile(folder / "content/wheel.json", text);
        ends = 0;
        Assets<Wheel>::Load("wheel");
        EXPECT_EQ(ends, 1) << text;
        EXPECT_EQ(TakeErrors().size(), 1u) << text;
    }
    EXPECT_FALSE(Assets<Wheel>::Load("gone"));
    // The loop left 1 here, and the missing file adds one. A wrong value inside a readable file,
    // below, adds none.
    EXPECT_EQ(ends, 2);
    WriteFile(folder / "content/wheel.json", R"({"spokes": "six"})");
    EXPECT_TRUE(Assets<Wheel>::Load("wheel"));
    EXPECT_EQ(ends, 2);
    EXPECT_EQ(TakeErrors().size(), 2u);
    OwnFiles::onUnreadable = [] {};
}

TEST_F(AssetsTest, KeepTheOldFileWhenTheNewOneCantBeWritten) {
    fs::path file = folder / "save.json";
    WriteFile(file, "old");
    // A folder in the place of the temporary file makes the write fail before save.json is
    // touched.
    fs::create_directory(file.string() + ".new");
    EXPECT_THROW(WriteFile(file, "new"), std::runtime_error);
    EXPECT_EQ(ReadFile(file), "old");
}

}  // namespace
