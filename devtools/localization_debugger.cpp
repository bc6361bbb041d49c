#include "devtools/localization_debugger.h"

#include "core/localization/localization.h"

using Quillon::Distribution::Localization;

void LocalizationDebugger::ShowNextLanguage() {
    const auto codes = Localization::LanguageCodes();
    if (codes.empty()) return;
    *forcedIndex = (*forcedIndex + 1) % int(codes.size());
    Localization::ShowLongest(false);
    Localization::ForceLanguage(codes[size_t(*forcedIndex)]);
}

void LocalizationDebugger::ShowNextVersion() {
    const auto versions = Localization::SheetVersions();
    *selectedSheetIndex = (*selectedSheetIndex + 1) % versions.size();
    Localization::SelectSheet(versions[*selectedSheetIndex]);
}

void LocalizationDebugger::ShowLongestTexts() { Localization::ShowLongest(true); }
