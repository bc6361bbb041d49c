#include "core/localization/localization.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "core/known_things.h"
#include "core/localization/localization_font_fallback_registry.h"
#include "core/localization/translator.h"
#include "engine/base/class_state.h"
#include "engine/base/format.h"
#include "engine/base/letters.h"
#include "engine/base/log.h"
#include "engine/data/assets.h"
#include "engine/data/own_files.h"
#include "engine/data/paths.h"
#include "engine/data/preferences.h"
#include "engine/data/record.h"
#include "engine/text/fonts.h"

namespace Quillon::Distribution {

Event<> Localization::languageChanged;
Event<std::string> Localization::sheetChanged;

struct Localization::State {
    Languages languages;
    std::string detected = "EN", forced;
    bool isReady = false, showsLongest = false;
};

namespace {

// An empty file waits for its translator: the language is not offered yet. Neither is one whose file is broken.
Localization::Languages ReadLanguages(const std::filesystem::path& folder) {
    Localization::Languages languages;
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        if (file.path().extension() != ".json") continue;
        Log::Guard("Reading a language", [&] {
            auto read =
                FromText<std::map<std::string, std::string>>(*ReadFile(file.path()), file.path().filename().string());
            if (read.empty()) return;
            languages[ToUpper(file.path().stem().string())] = Localization::Texts(read.begin(), read.end());
        });
    }
    return languages;
}

std::filesystem::path Folder() { return Paths::Content() / "text"; }

// A version brings other words, but no language of its own.
void Reword(Localization::Languages& languages, const std::string& version) {
    if (version.empty()) return;
    Localization::Languages others = ReadLanguages(Folder() / version);
    for (auto& [code, texts] : languages)
        for (auto& [key, text] : others[code]) texts[key] = std::move(text);
}

bool IsOneOf(std::string_view letters, char letter) { return letters.find(letter) != letters.npos; }

std::string SystemLanguage() {
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(name); value && *value) return value;
    return "";
}

}  // namespace

std::string LanguageCodeOf(std::string_view systemName) {
    if (systemName.starts_with("zh"))
        return systemName.starts_with("zh_TW") || systemName.starts_with("zh_HK") ? "ZH-TW" : "ZH-CN";
    std::string code(systemName.substr(0, systemName.find_first_of("_.@")));
    return code.size() == 2 ? ToUpper(code) : "EN";  // "C", and "POSIX"
}

Localization::State& Localization::Ready() {
    static ClassState<State> state;
    if (!state->isReady) {
        state->isReady = true;
        Log::Guard("Reading the translations", [&] {
            state->languages = ReadLanguages(Folder());
            std::string version;
            std::ifstream(Folder() / "version.txt") >> version;
            Reword(state->languages, version);
        });
        if (!state->languages.contains("EN")) {  // nobody else has all texts for sure
            if (!ReadResource("text/en.json")) Log::Error("text/en.json is missing");
            OwnFiles::onUnreadable();
        }
        Detect(*state);
        UpdateFontFallbacks();
        // Some have a form for one, for two and for many.
        Known::Add(Known::Text, [](const std::string& key) { return KeyExist(key) || KeyExist(key + "_plural"); });
        // Those that the game came with, whichever are mounted later.
        Known::Add(Known::Language,
                   [codes = LanguageCodes()](const std::string& code) { return std::ranges::count(codes, code) > 0; });
    }
    return *state;
}

void Localization::Detect(State& state) {
    const Preferences& device = Preferences::Device();
    state.detected = device.GetString("Language");
    if (!state.languages.contains(state.detected)) state.detected = LanguageCodeOf(SystemLanguage());
    if (!state.languages.contains(state.detected)) {
        Log::Warning(Format("{0} is not defined in the localization registry. Switching to English as default.",
                            state.detected));
        state.detected = "EN";
    }
    state.forced = device.GetString("AppLanguage");
}

void Localization::Mount(Languages languages) {
    State& state = Ready();
    state.languages = std::move(languages);
    Detect(state);
    TranslateAll();
}

std::vector<std::string> Localization::SheetVersions() {
    std::vector<std::string> versions{""};
    for (const auto& entry : std::filesystem::directory_iterator(Folder()))
        if (entry.is_directory()) versions.push_back(entry.path().filename().string());
    std::ranges::sort(versions);
    return versions;
}

void Localization::SelectSheet(const std::string& version) {
    Languages languages = ReadLanguages(Folder());
    Reword(languages, version);
    Mount(std::move(languages));
    sheetChanged(version);
}

std::string Localization::LanguageCode() {
    const State& state = Ready();
    for (const std::string& code : {state.forced, state.detected, std::string("EN")})
        if (state.languages.contains(code)) return code;
    return state.languages.empty() ? "EN" : state.languages.begin()->first;
}

std::vector<std::string> Localization::LanguageCodes() {
    std::vector<std::string> codes;
    for (const auto& [code, texts] : Ready().languages) codes.push_back(code);
    std::stable_partition(codes.begin(), codes.end(), [](const std::string& code) { return code == "EN"; });
    return codes;
}

std::vector<std::string> Localization::TranslationKeys() {
    std::vector<std::string> keys;
    for (const auto& [code, texts] : Ready().languages)
        for (const auto& [key, text] : texts) keys.push_back(key);
    std::sort(keys.begin(), keys.end());
    keys.erase(std::unique(keys.begin(), keys.end()), keys.end());
    return keys;
}

bool Localization::KeyExist(std::string_view key) {
    const Languages& languages = Ready().languages;
    return std::any_of(languages.begin(), languages.end(),
                       [&](auto& language) { return language.second.contains(key); });
}

std::string Localization::GetTranslation(std::string_view key, std::string_view languageCode) {
    const Languages& languages = Ready().languages;
    if (Ready().showsLongest) return GetLongestString(key);
    std::string wanted = languageCode.empty() ? LanguageCode() : std::string(languageCode);
    for (const std::string& code : {wanted, std::string("EN")}) {
        auto language = languages.find(code);
        if (language == languages.end()) continue;
        if (auto text = language->second.find(key); text != language->second.end()) return text->second;
    }
    Log::Error(Format("There is no translation for {0}", key));
    return "";
}

void Localization::SetLanguage(std::string_view code) {
    Ready().detected = code;
    TranslateAll();
}

void Localization::ForceLanguage(std::string_view code) {
    Ready().forced = code;
    TranslateAll();
}

// Sleeping texts too: they will not ask again when they are shown.
void Localization::TranslateAll() {
    UpdateFontFallbacks();
    for (auto& text : SceneObject::FindAll<TranslatedText>(SceneObject::Inactive::Included)) text->Translate();
    languageChanged();
}

void Localization::UpdateFontFallbacks() {
    if (const auto registry = Assets<LocalizationFontFallbackRegistry>::Load("config/font_fallbacks"))
        Fonts::SetFallback(registry->FontOf(LanguageCode()));
    // Texts that stay the same are set anew as well: their letters may look different now.
    for (const auto& label : SceneObject::FindAll<Label>(SceneObject::Inactive::Included))
        label->Change([](TextFormat&) {});
}

std::string Localization::GetLongestString(std::string_view key) {
    std::string longest;
    for (const auto& [code, texts] : Ready().languages)
        if (auto text = texts.find(key); text != texts.end() && GetRoughLength(text->second) > GetRoughLength(longest))
            longest = text->second;
    return longest;
}

void Localization::ShowLongest(bool isOn) {
    Ready().showsLongest = isOn;
    TranslateAll();
}

int Localization::GetRoughLength(std::string_view word) {
    int length = 0;
    for (char letter : word) {
        bool isInsideLetter = (letter & 0xC0) == 0x80;  // a further byte of the same one
        if (isInsideLetter) continue;
        length += IsOneOf("MWmw", letter) ? 4 : IsOneOf("Iil", letter) ? 1 : 2;
    }
    return length;
}

}  // namespace Quillon::Distribution
