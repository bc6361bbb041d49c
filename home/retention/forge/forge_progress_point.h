#pragma once
#include "engine/ui/label.h"

class BaseForgeRewardItem;
class UnlockForgeRewardItem;

// One point of experience on the forge's strip: a star, or a level with what it gives.
class ForgeProgressPoint : public Component {
public:
    // Set by the scene.
    Ref<SceneObject> progressFill;  // leads to the next point
    Ref<SceneObject> levelContent, starContent;
    Ref<SceneObject> levelReachedGO, levelReachUnlockGO, blueStar;
    Ref<SceneObject> highlightObject;  // of the last point before a level
    Ref<Label> levelLabel, levelUnlockLabel;
    Ref<BaseForgeRewardItem> normalRewardItem, passRewardItem;
    Ref<UnlockForgeRewardItem> unlockForgeRewardItem;

    int cachedIndex = 0;

    void SetProgressType(int index);
    void UpdateFromCachedIndex() { SetProgressType(cachedIndex); }
    // Out of sight it shows nothing, and costs nothing.
    void SetRenderActive(bool active);
    bool IsRenderActive() const { return _renderActive; }

private:
    void ShowLevel(int level, bool isReached);

    bool _renderActive = true;
};
