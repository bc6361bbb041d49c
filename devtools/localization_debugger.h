#pragma once
#include "engine/base/class_state.h"

// Looks through the texts of the whole game: language after language, or the longest translation of each.
class LocalizationDebugger {
public:
    static void ShowNextLanguage();
    static void ShowLongestTexts();

private:
    static inline ClassState<int> forcedIndex{-1};  // among the languages; it outlives the scenes
};
