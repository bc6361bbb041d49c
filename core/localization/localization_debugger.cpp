#include "core/localization/localization_debugger.h"

#include "core/localization/localization.h"
#include "engine/input/input.h"
#include "engine/object/scene.h"
#include "engine/ui/input_field.h"

using Quillon::Distribution::Localization;

void LocalizationDebugger::Toggle() {
    if (auto present = SceneObject::Find<LocalizationDebugger>()) {
        Destroy(Ref<SceneObject>(present->Object()));
        Localization::ShowLongest(false);
    } else {
        Scene::KeepThroughLoads(SceneObject::Create("Language keys")->Add<LocalizationDebugger>()->Object());
    }
}

void LocalizationDebugger::OnFrame() {
    if (InputField::Focused()) return;
    if (Input::IsPressed(Key('L'))) {
        auto codes = Localization::LanguageCodes();
        Localization::ShowLongest(false);
        if (!codes.empty()) Localization::ForceLanguage(codes[next++ % codes.size()]);
    }
    if (Input::IsPressed(Key('O'))) Localization::ShowLongest(true);
}
