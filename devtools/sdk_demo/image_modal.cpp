#include "devtools/sdk_demo/image_modal.h"

#include "engine/ui/image_view.h"

namespace Mistvale::Demo {

void ImageModal::Show(std::shared_ptr<const Sprite> sprite) {
    image->SetSprite(std::move(sprite));
    image->TakeNativeSize();
    Object()->SetActive(true);
}

}  // namespace Mistvale::Demo
