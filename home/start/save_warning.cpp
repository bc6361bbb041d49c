#include "home/start/save_warning.h"

#include "engine/data/preferences.h"

namespace {

constexpr float patience = 1;  // another program may hold the store for a moment

}  // namespace

void SaveWarning::OnFrame() {
    stuckSeconds = Preferences::Device().IsStuck() ? stuckSeconds + Time::UnscaledDelta() : 0;
    plate->SetActive(stuckSeconds > patience);
}
