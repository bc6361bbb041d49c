#pragma once
#include "engine/base/class_state.h"

// Looks through the texts of the whole game: language after language, or the longest translation of each.
class LocalizationDebugger {
public:
    static void ShowNextLanguage();
    static void ShowLongestTexts();
    // Of all texts, where somebody compares two wordings.
    static void ShowNextVersion();

private:
    // Among the languages, and among the versions. They outlive the scenes.
    static inline ClassState<int> forcedIndex{-1};
    static inline ClassState<size_t> selectedSheetIndex{0};
};
