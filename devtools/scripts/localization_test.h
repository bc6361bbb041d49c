#pragma once
#include "core/localization/localization.h"
#include "engine/base/log.h"

namespace Quillon::Distribution::Demo {

// For a button that shows everything in one language.
class LocalizationTest : public Component {
public:
    std::string languageCode = "DE";

    void SwitchLanguage() {
        Localization::ForceLanguage(languageCode);
        Log::Info("Language switched to: " + languageCode);
    }
};

}  // namespace Quillon::Distribution::Demo
