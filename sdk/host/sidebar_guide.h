#pragma once
#include <memory>

#include "engine/object/component.h"

class ImageView;
class Label;
struct Sprite;

namespace Mistvale {

// Shows the player how to find the game in the host's sidebar, or leads there.
class SidebarGuide : public Component {
public:
    // Set by the scene. Without a button the guide only tells; the one that leads there takes the place of "Got it".
    bool showButton = true, gotoSidebar = false;
    std::shared_ptr<const Sprite> gameIcon;
    Ref<ImageView> gameIconImage;  // black without an icon
    Ref<Label> gameNameText;
    Ref<SceneObject> gotoSidebarButton, gotItButton;
    Wiring<> onClose;

    void Show() { Object()->SetActive(true); }
    void Close() { onClose(); }
    void NavigateToSidebar();

    // Only where there is a sidebar, or nobody to say that there is none.
    void OnStarted() override;
};

}  // namespace Mistvale
