#include "core/localization/localization_debugger.h"

#include "core/localization/localization.h"
#include "engine/input/input.h"

using Quillon::Distribution::Localization;

void LocalizationDebugger::OnFrame() {
    if (Input::IsPressed(Key('L'))) {
        auto codes = Localization::LanguageCodes();
        Localization::ShowLongest(false);
        if (!codes.empty()) Localization::ForceLanguage(codes[next++ % codes.size()]);
    }
    if (Input::IsPressed(Key('O'))) Localization::ShowLongest(true);
}
