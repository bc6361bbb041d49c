#pragma once
#include "engine/draw/camera.h"
#include "engine/draw/sprite.h"

namespace SpriteCaptureUtil {

// What the camera sees, as a picture. None, with an error in the log, without a camera or a
// texture to draw into.
std::shared_ptr<const Sprite> CaptureSpriteFromCamera(Ref<Camera> camera, std::shared_ptr<Texture> renderTexture,
                                                      float pixelsPerUnit, bool flipY = false);

}  // namespace SpriteCaptureUtil
