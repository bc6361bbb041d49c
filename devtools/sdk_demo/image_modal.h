#pragma once
#include <memory>

#include "engine/object/component.h"

class ImageView;
struct Sprite;

namespace Mistvale::Demo {

// Shows a picture over the page, in its own size, until it is tapped.
class ImageModal : public Component {
public:
    static inline Ref<ImageModal> Instance;

    Ref<ImageView> image;  // set by the scene

    void Show(std::shared_ptr<const Sprite> sprite);
    void Hide() { Object()->SetActive(false); }
};

}  // namespace Mistvale::Demo
