#pragma once
#include "engine/ui/image_view.h"
#include "player/cards/chest_type.h"

class UiParticles;

// A chest that shakes, leaps and bursts open.
class ChestOpeningItem : public Component {
public:
    // Set by the scene; the light and the sparks may be absent.
    Ref<ImageView> closedChestImage, openedChestImage;
    Ref<SceneObject> rays;
    std::vector<Ref<UiParticles>> sparks;

    Event<Ref<ChestOpeningItem>> FinishedOpening;

    void SetData(Chests::ChestType type);
    void OpenChest();
    void OnAnimationFinished() { FinishedOpening(this); }

private:
    Routine BurstOpen();
};
