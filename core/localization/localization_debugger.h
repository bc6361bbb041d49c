#pragma once
#include "engine/object/component.h"

// For whoever builds screens: L goes through the languages, O shows the longest translation
// of every text, to see whether each has room.
class LocalizationDebugger : public Component {
public:
    // Its keys count from now on, in every scene. Once more, and they don't.
    static void Toggle();

    void OnFrame() override;

private:
    size_t next = 0;
};
