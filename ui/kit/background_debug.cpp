#include "ui/kit/background_debug.h"

#include <iterator>

#include "engine/base/log.h"
#include "engine/input/input.h"
#include "ui/kit/background_style.h"

namespace Tessaro {

namespace {

constexpr const char* modeNames[] = {"Off", "Outer", "Inner", "Outline", "Highlight", "Shadow", "Frame", "Glow"};

}  // namespace

void BackgroundDebug::OnStarted() {
    background = Get<Background>();
    if (background) return Tell();
    Log::Warning("BackgroundDebug: Background component not found!");
    SetEnabled(false);
}

void BackgroundDebug::Tell() const {
    const BackgroundStyle* style = BackgroundStyle::Of(*background);
    std::string told = "The plate's style: " + (style ? style->name : "its own");
    for (const std::string& feature : background->GetFeaturesPreventingOptimization()) told += ", " + feature;
    Log::Info(told);
}

void BackgroundDebug::OnFrame() {
    if (!Input::IsPressed(Key::F12)) return;
    currentDebugMode = (currentDebugMode + 1) % int(std::size(modeNames));
    Show(currentDebugMode);
    Log::Info(std::string("Background Debug Mode: ") + modeNames[currentDebugMode] + " (" +
              std::to_string(currentDebugMode) + ")");
}

// All plates that share the material show it.
void BackgroundDebug::Show(int mode) {
    if (!background || !background->material) return;
    background->material->SetFloat("_DebugMode", float(mode));
    background->material->SetKeyword("DEBUG_PARTS", mode > 0);
}

}  // namespace Tessaro
