#pragma once
#include "home/progression/utilities/utility_info_panel.h"

class MainStatStarHandler;
class UiRect;
struct HelperItemSO;

// Describes a helper item, and sells its next level.
class HelperItemInfoPanel : public UtilityInfoPanel {
public:
    // Set by the scene.
    Ref<UiRect> windowRect;  // slides in
    Ref<Label> mainStatTitle, ammoField, cooldownField;
    Ref<MainStatStarHandler> mainStatStarHandler;

    std::shared_ptr<HelperItemSO> cachedData;

    void SetData(std::shared_ptr<HelperItemSO> helper);
    void Unlock() override;
    void LevelUp() override;
    // In the place of its kind.
    static void Equip(const HelperItemSO& helper);

    void Open(float animTime = FadeSeconds, bool animateFade = true) override;
    void Close(float animTime = FadeSeconds, bool animateFade = true) override;
};
