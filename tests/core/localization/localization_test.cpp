#include "core/localization/localization.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

#include "core/localization/sentence_splitter.h"
#include "core/localization/translator.h"
#include "engine/base/class_state.h"
#include "engine/data/paths.h"
#include "engine/data/preferences.h"
#include "engine/data/record.h"
#include "tests/engine/data/player_folder.h"
#include "tests/engine/object/world.h"

using namespace Quillon::Distribution;

class Translations : public WorldTest {
protected:
    Translations() {
        setenv("LC_ALL", "C", 1);
        Restart();
    }
    ~Translations() override { Restart(); }

    static void Restart() {
        Preferences::CloseDevice();
        RestartProcess();
    }

    PlayerFolder folder;
    const Localization::Languages few = {{"DE", {{"hello", "Hallo"}, {"two", "eins <split> zwei"}}},
                                         {"EN", {{"hello", "Hello"}, {"two", "one <split> two"}, {"new", "New"}}},
                                         {"HE", {{"hello", "שלום"}}}};
};

TEST_F(Translations, CompleteLanguagesHaveEveryKey) {
    auto keys = Localization::TranslationKeys();
    EXPECT_GE(keys.size(), 14u);
    for (const std::string& key : keys) {
        const std::string english = Localization::GetTranslation(key, "EN");
        const std::string chinese = Localization::GetTranslation(key, "ZH-CN");
        EXPECT_FALSE(english.empty() || chinese.empty()) << key;
        // Signs may be the same, like "VS".
        const bool isWord = std::ranges::any_of(english, [](unsigned char c) { return std::islower(c); });
        EXPECT_TRUE(!isWord || chinese != english) << key;
    }
}

// French sets a space before them, at which no line may end.
TEST_F(Translations, FrenchSignsStayWithTheirWords) {
    for (const std::string& key : Localization::TranslationKeys()) {
        const std::string text = Localization::GetTranslation(key, "FR");
        EXPECT_FALSE(std::regex_search(text, std::regex(" ([!?:;]|»)"))) << key << ": " << text;
    }
}

// What a language lacks, its players read in English.
TEST_F(Translations, EveryLanguageHasAllTexts) {
    const auto keys = [](const std::filesystem::path& file) {
        const auto read = FromText<Json>(*ReadFile(file), file.string());
        std::multiset<std::string> all;  // one that stands there twice is different, too
        for (const auto& [key, text] : read.As<Json::Object>()) all.insert(key);
        return all;
    };
    const auto texts = Paths::Content() / "text";
    const auto english = keys(texts / "en.json");
    size_t files = 0;
    for (const auto& file : std::filesystem::directory_iterator(texts)) {
        ++files;
        const auto own = keys(file.path());
        std::vector<std::string> different;
        std::ranges::set_symmetric_difference(own, english, std::back_inserter(different));
        EXPECT_EQ(different, std::vector<std::string>{}) << file.path().filename();
    }
    EXPECT_EQ(Localization::LanguageCodes().size(), files);
}

// A lost {0} would swallow an amount, a lost tag would colour the rest of the text.
TEST_F(Translations, EveryLanguageKeepsBlanksAndTags) {
    auto marks = [](const std::string& text) {
        static const std::regex mark(R"(\{\d\}|<[^>]*>)");
        return std::multiset<std::string>(std::sregex_token_iterator(text.begin(), text.end(), mark), {});
    };
    for (const std::string& code : Localization::LanguageCodes())
        for (const std::string& key : Localization::TranslationKeys())
            EXPECT_EQ(marks(Localization::GetTranslation(key, code)), marks(Localization::GetTranslation(key, "EN")))
                << code << " " << key;
}

TEST_F(Translations, TheLanguageIsTheChosenOneElseTheDevicesElseEnglish) {
    struct Case {
        const char *system, *stored, *chosen, *expected;
    };
    for (auto [system, stored, chosen, expected] :
         {Case{"de_AT.UTF-8", "", "", "DE"}, Case{"de_AT", "EN", "", "EN"}, Case{"en_GB", "", "DE", "DE"},
          Case{"de_DE", "XX", "YY", "DE"}, Case{"pt_BR", "", "", "EN"}, Case{"xx", "", "FR", "EN"}}) {
        setenv("LC_ALL", system, 1);
        Preferences::Device().SetString("Language", stored);
        Preferences::Device().SetString("AppLanguage", chosen);
        Localization::Mount(few);
        EXPECT_EQ(Localization::LanguageCode(), expected) << system << stored << chosen;
    }
    EXPECT_EQ(LanguageCodeOf("zh_TW.UTF-8"), "ZH-TW");
    EXPECT_EQ(LanguageCodeOf("zh_CN.UTF-8"), "ZH-CN");
    Localization::Mount({{"FR", {{"hello", "Bonjour"}}}});
    EXPECT_EQ(Localization::GetTranslation("hello"), "Bonjour");
}

TEST_F(Translations, AMissingKeyIsAnError) {
    Localization::Mount(few);
    EXPECT_EQ(Localization::GetTranslation("new", "DE"), "New");
    EXPECT_EQ(Localization::GetTranslation("nothing"), "");
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(Translations, TextsFollowTheLanguage) {
    Localization::Mount(few);
    auto Text = [](const char* name) {
        auto object = SceneObject::Create(name);
        object->Add<UiRect>();
        return object->Add<Label>();
    };
    auto single = Text("single"), formatted = Text("formatted"), first = Text("first"), second = Text("second");
    single->Object()->Add<Translator>()->key = "hello";
    auto sentence = formatted->Object()->Add<FormattedTranslator>();
    sentence->keys = {"hello", "new"};
    sentence->SetFormattedString("{1}: {0}, {0}!");
    auto halves = first->Object()->Add<MultipartTranslator>();
    halves->key = "two";
    halves->parts = {first, second};
    Frames(1);
    EXPECT_EQ(single->Text(), "Hello");
    EXPECT_EQ(formatted->Text(), "New: Hello, Hello!");
    EXPECT_EQ(second->Text(), "two");

    single->Object()->SetActive(false);
    Localization::ForceLanguage("DE");
    EXPECT_EQ(single->Text(), "Hallo");
    EXPECT_EQ(first->Text(), "eins");
    for (const char* language : {"HE", "DE"}) {
        Localization::ForceLanguage(language);
        sentence->UpdateRightToLeft();
        EXPECT_EQ(formatted->Format().isRightToLeft, language == std::string("HE"));
        EXPECT_EQ(formatted->Format().alignment.x, formatted->Format().isRightToLeft);
    }
}

// A folder beside the texts says some of them in other words.
TEST_F(Translations, MayBeComparedInTwoVersions) {
    const auto content = folder.path / "content";
    std::filesystem::create_directories(content / "text/shorter");
    std::filesystem::create_directories(content / "config");
    std::ofstream(content / "config/font_fallbacks.json") << "{}";  // the game's names languages that aren't there
    std::ofstream(content / "text/en.json") << R"({"hello": "Good morning", "two": "Two"})";
    std::ofstream(content / "text/shorter/en.json") << R"({"hello": "Hi"})";
    setenv("CASTLES_CONTENT", content.c_str(), 1);
    EXPECT_EQ(Localization::SheetVersions(), (std::vector<std::string>{"", "shorter"}));
    Localization::SelectSheet("shorter");
    EXPECT_EQ(Localization::GetTranslation("hello"), "Hi");
    EXPECT_EQ(Localization::GetTranslation("two"), "Two");
    Localization::SelectSheet("");
    EXPECT_EQ(Localization::GetTranslation("hello"), "Good morning");

    // Nor does a half language come with the one that players are to read.
    std::ofstream(content / "text/shorter/de.json") << R"({"hello": "Na"})";
    for (const auto& [version, hello, errors] : {std::tuple("shorter\n", "Hi", 0u), {"gone", "Good morning", 1u}}) {
        std::ofstream(content / "text/version.txt") << version;
        Restart();
        EXPECT_EQ(Localization::GetTranslation("hello"), hello);
        EXPECT_EQ(Localization::LanguageCodes(), std::vector<std::string>{"EN"});
        EXPECT_EQ(TakeErrors().size(), errors);
    }
    unsetenv("CASTLES_CONTENT");
}

// It is told by its name and line, and all others are read.
TEST_F(Translations, ABrokenFileCostsOnlyItsLanguage) {
    const auto content = folder.path / "content";
    std::filesystem::create_directories(content / "text");
    std::filesystem::create_directories(content / "config");
    std::filesystem::copy(Paths::Content() / "config/font_fallbacks.json", content / "config");
    std::ofstream(content / "text/de.json") << "{\"hello\": \"Hallo\"\n\"two\": \"Zwei\"}";
    std::ofstream(content / "text/en.json") << R"({"hello": "Hello"})";
    setenv("CASTLES_CONTENT", content.c_str(), 1);
    Localization::SelectSheet("");
    unsetenv("CASTLES_CONTENT");
    EXPECT_EQ(Localization::LanguageCodes(), std::vector<std::string>{"EN"});
    const auto errors = TakeErrors();
    ASSERT_FALSE(errors.empty());
    EXPECT_NE(errors[0].find("de.json: no JSON: parse error at line 2"), std::string::npos) << errors[0];
}

TEST_F(Translations, LongestText) {
    Localization::Mount({{"DE", {{"a", "Mill"}}}, {"EN", {{"a", "abc"}}}});
    EXPECT_EQ(Localization::GetRoughLength("Mill"), 7);
    EXPECT_EQ(Localization::GetRoughLength("äbc"), 6);
    EXPECT_EQ(Localization::GetTranslation("a"), "abc");
    Localization::ShowLongest(true);
    EXPECT_EQ(Localization::GetTranslation("a"), "Mill");
}

// The text stays, its letters change.
TEST_F(Translations, HaveTheLettersOfTheirLanguage) {
    auto object = SceneObject::Create("label");
    object->Add<UiRect>()->SetSize({400, 100});
    auto label = object->Add<Label>();
    label->SetText("直角");
    std::set<std::pair<float, float>> shapes;
    for (const char* code : {"ZH-CN", "ZH-TW", "JA", "KO", "EN"}) {
        Localization::ForceLanguage(code);
        shapes.emplace(label->Layout().glyphs[0].uv.x, label->Layout().glyphs[1].uv.x);
    }
    EXPECT_EQ(shapes.size(), 3u);
}

TEST(SentenceSplitter, NeedsExactlyOneMark) {
    EXPECT_EQ(SentenceSplitter::Split(" a b <split> c "), std::pair(std::string("a b"), std::string("c")));
    for (const char* wrong : {"", "a", "a<split>b<split>c"})
        EXPECT_THROW(SentenceSplitter::Split(wrong), std::invalid_argument) << wrong;
}
