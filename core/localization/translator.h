#pragma once
#include <array>
#include <string>
#include <vector>

#include "engine/ui/label.h"

// Texts on the screen that follow the player's language.

namespace Quillon::Distribution {

class TranslatedText : public Component {
public:
    bool atStart = true, onEnable = false;

    // Without a code, in the language of the game.
    virtual void Translate(std::string_view languageCode = "") = 0;
    // Lets the lines begin on the side where this language begins. Only for a label that isn't centred.
    void UpdateRightToLeft();

    void OnStarted() override {
        if (atStart) Translate();
    }
    void OnEnabled() override {
        if (onEnable) Translate();
    }
};

// One translation in the label beside it.
class Translator : public TranslatedText {
public:
    std::string key;
    void Translate(std::string_view languageCode = "") override;
};

// Several translations within one text: "{0}: {1}".
class FormattedTranslator : public TranslatedText {
public:
    std::vector<std::string> keys;
    void SetFormattedString(std::string format) { formattedString = std::move(format); }
    void Translate(std::string_view languageCode = "") override;

private:
    std::string formattedString;
};

}  // namespace Quillon::Distribution

// One translation over two labels; see SentenceSplitter.
class MultipartTranslator : public Quillon::Distribution::TranslatedText {
public:
    std::string key;
    std::array<Ref<Label>, 2> parts;
    void Translate(std::string_view languageCode = "") override;
};
