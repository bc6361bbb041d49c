/*
 * Draws one camera into a given texture, reads the pixels back and makes a sprite of them. The
 * camera's target is changed only for that one drawing.
 */
#include "ui/sprite_capture_util.h"

#include "engine/base/log.h"

namespace {

// Puts the camera's own target back, whatever happens meanwhile.
class Redirected {
public:
    // The exchange sets the new target and keeps the old one in a single step, for the destructor
    // to give back.
    Redirected(Camera& camera, std::shared_ptr<Texture> target)
        : camera(camera), own(std::exchange(camera.target, target)) {}
    ~Redirected() { camera.target = own; }

private:
    Camera& camera;
    std::shared_ptr<Texture> own;
};

void FlipTextureY(Image& image) {
    // Rows are swapped from the outside in: with a height of 4, 0 with 3 and 1 with 2. With an odd
    // height the middle row stays where it is.
    for (int low = 0, high = image.height - 1; low < high; ++low, --high)
        for (int x = 0; x < image.width; ++x) std::swap(image.At(x, low), image.At(x, high));
}

}  // namespace

std::shared_ptr<const Sprite> SpriteCaptureUtil::CaptureSpriteFromCamera(Ref<Camera> camera,
                                                                         std::shared_ptr<Texture> renderTexture,
                                                                         float pixelsPerUnit, bool flipY) {
    if (!camera || !renderTexture) {
        Log::Error("CaptureSpriteFromCamera: camera or RenderTexture is null.");
        return nullptr;
    }
    {
        // The inner block ends right after drawing, so the camera has its own target again before
        // the pixels are read, even if Draw throws.
        Redirected redirected(*camera, renderTexture);
        camera->Draw();
    }
    Image image = renderTexture->Capture();
    if (flipY) FlipTextureY(image);
    // The sprite gets a new texture, so drawing into renderTexture again does not change it.
    return Sprite::Of(std::make_shared<Texture>(image), pixelsPerUnit);
}
