#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/event.h"

// The texts of the game in the player's language. They lie in content/text, one file a
// language, and are asked for by key:
//
//     Localization::GetTranslation("generic_loading")
//
// The language is the one chosen in the settings, else the device's, else English.
namespace Quillon::Distribution {

class Localization {
public:
    // A key that no language has is an error in the log, and an empty text. What a language
    // lacks is told in English.
    static std::string GetTranslation(std::string_view key, std::string_view languageCode = "");
    static bool KeyExist(std::string_view key);

    static std::string LanguageCode();
    // The languages that have texts, English first.
    static std::vector<std::string> LanguageCodes();
    static std::vector<std::string> TranslationKeys();
    static bool IsRightToLeftLanguage() { return LanguageCode() == "HE"; }

    // Both translate the whole screen anew. The first changes what the device would choose,
    // the second goes before it.
    static void SetLanguage(std::string_view code);
    static void ForceLanguage(std::string_view code);
    static void TranslateAll();
    // Lets all texts take the letters that this language shares with others from its own typeface.
    static void UpdateFontFallbacks();
    static Event<> languageChanged;

    // For checking that each text has room: the translation that takes the most of it.
    static std::string GetLongestString(std::string_view key);
    static int GetRoughLength(std::string_view word);
    // Instead of the player's language, everywhere.
    static void ShowLongest(bool isOn);

    // A language's texts by key, and all of them by code.
    using Texts = std::map<std::string, std::string, std::less<>>;
    using Languages = std::map<std::string, Texts, std::less<>>;
    // Plays with other texts than those of the content folder.
    static void Mount(Languages languages);

    // Who compares two wordings keeps the second one in a folder of its own in content/text, with the texts that
    // differ. The first version has no name. Players read it, unless version.txt there names the other one.
    static std::vector<std::string> SheetVersions();
    static void SelectSheet(const std::string& version);
    static Event<std::string> sheetChanged;

private:
    struct State;
    static State& Ready();
    static void Detect(State& state);
};

// The code of a language as the system names it: "de_AT.UTF-8" gives "DE".
std::string LanguageCodeOf(std::string_view systemName);

}  // namespace Quillon::Distribution
