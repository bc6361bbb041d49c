#pragma once
#include <string>
#include <vector>

#include "ui/panel.h"

class IconUnlockConditionDisplayHandler;
class ProfileIconEntry;

// All pictures by which a player may be known.
class IconSelectionPanel : public UIPanel::Panel {
public:
    // Set by the scene.
    Ref<SceneObject> iconPrefab, gridTransform;
    Ref<IconUnlockConditionDisplayHandler> iconUnlockConditionDisplayHandler;

    std::vector<Ref<ProfileIconEntry>> entries;

    // Without a fade, whatever the caller wishes.
    void Open(float animTime = FadeSeconds, bool animateFade = true) override;
    void Close(float animTime = FadeSeconds, bool animateFade = true) override;
    void UpdateEntries();
    void UpdateSelected();
    // By its own button: everything new has been seen now.
    void ForceClose();
    void ShowUnlockCondition(const std::string& id);
    void HideUnlockCondition();

private:
    void PrepareEntries();
};
