#include "sdk/publishing/loading_overlay.h"

#include "engine/base/log.h"
#include "engine/object/scene.h"

namespace Mistvale {

void LoadingUI::ShowLoading() {
    Log::Info("[LoadingUI] ShowLoading");
    if (!instance && make) {
        instance = make();
        Scene::KeepThroughLoads(instance->Object());
    }
    if (instance) instance->Object()->SetActive(true);
}

void LoadingUI::HideLoading() {
    Log::Info("[LoadingUI] HideLoading");
    if (instance) instance->Object()->SetActive(false);
}

}  // namespace Mistvale
