#pragma once
#include <memory>
#include <vector>

#include "ui/panel.h"

class MenuHelperItem;
class MenuWheelsItem;
class ScrollView;
struct HelperItemSO;
struct WheelData;

// The menu's screen of helper items and wheels: three tabs, a row of cards, and beside it what is said about the chosen
// one. The castle stays in view, with all that is chosen on it.
class UtilitiesPanel : public UIPanel::Panel {
public:
    // Set by the scene.
    Ref<SceneObject> menuHelperItemPrefab, menuWheelsItemPrefab;
    Ref<SceneObject> collectionParent;
    Ref<ScrollView> scrollRect;

    std::vector<Ref<MenuHelperItem>> helperItemCards;
    std::vector<Ref<MenuWheelsItem>> wheelsItemCards;
    int currentCollectionIndex = 0;
    static constexpr int wheelsTabIndex = 0, offensiveHelperItemTabIndex = 1, defensiveHelperItemTabIndex = 2;

    bool ShowsCastle() const override { return true; }
    void Init() override;
    void Open(float animTime = FadeSeconds, bool animateFade = true) override;
    void Close(float animTime = FadeSeconds, bool animateFade = true) override;

    // Another tab also tells about what is equipped there.
    void UpdateCards(int collectionIndex);
    void UpdateNotifyingDots();
    void UpdateCurrentlyDisplayedCardData();
    void ToggleSelectedBorderOnCards(const std::shared_ptr<HelperItemSO>& helper);
    void ToggleSelectedBorderOnCards(const std::shared_ptr<WheelData>& wheel);
    // The castle may stand on one that was only looked at.
    void ResetToCorrectWheels();
    static void ShowWheelOnCastle(std::shared_ptr<WheelData> wheel);

private:
    void PrepareCards();
    void ShowHelpers(bool isRefresh);
    void ShowWheels(bool isRefresh);
};
