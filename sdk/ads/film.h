#pragma once
#include <functional>

#include "engine/object/component.h"

class Camera;
class ImageView;
class Label;

namespace Mistvale::IAA {

// A short film over the whole screen, which the game's own soldiers play.
class Film : public Component {
public:
    // Set by the scene.
    std::function<Ref<Camera>()> makeStage;  // everything to be seen stands below its camera
    Ref<ImageView> picture;
    Ref<Label> title;

    void Play();  // from its beginning
    void Stop();
    bool IsPlaying() const { return Object()->IsActive(); }

private:
    Ref<SceneObject> stage;
};

}  // namespace Mistvale::IAA
