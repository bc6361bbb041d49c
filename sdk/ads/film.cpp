#include "sdk/ads/film.h"

#include "core/localization/localization.h"
#include "engine/draw/camera.h"
#include "engine/object/scene.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"

namespace Mistvale::IAA {

void Film::Play() {
    auto camera = makeStage();
    stage = camera->Object();
    Scene::KeepThroughLoads(stage);
    picture->SetSprite(Sprite::Of(camera->target));
    // The language may have changed since the last one.
    title->SetText(Quillon::Distribution::Localization::GetTranslation("video_film"));
    Object()->SetActive(true);
}

void Film::Stop() {
    Object()->SetActive(false);
    Destroy(stage);
}

}  // namespace Mistvale::IAA
