#include "core/localization/translator.h"

#include "core/localization/localization.h"
#include "core/localization/sentence_splitter.h"
#include "engine/base/format.h"

namespace Quillon::Distribution {

void TranslatedText::UpdateRightToLeft() {
    const bool isRightToLeft = Localization::IsRightToLeftLanguage();
    Get<Label>()->Change([isRightToLeft](TextFormat& format) {
        format.alignment.x = isRightToLeft ? 1 : 0;
        format.isRightToLeft = isRightToLeft;
    });
}

void Translator::Translate(std::string_view languageCode) {
    Get<Label>()->SetText(Localization::GetTranslation(key, languageCode));
}

void FormattedTranslator::Translate(std::string_view languageCode) {
    std::string text = formattedString;
    for (size_t i = 0; i < keys.size(); ++i) {
        std::string place = Format("{{{0}}}", i), translation = Localization::GetTranslation(keys[i], languageCode);
        for (size_t at = 0; (at = text.find(place, at)) != text.npos; at += translation.size())
            text.replace(at, place.size(), translation);
    }
    Get<Label>()->SetText(text);
}

}  // namespace Quillon::Distribution

void MultipartTranslator::Translate(std::string_view languageCode) {
    auto [first, second] =
        SentenceSplitter::Split(Quillon::Distribution::Localization::GetTranslation(key, languageCode));
    parts[0]->SetText(first);
    parts[1]->SetText(second);
}
