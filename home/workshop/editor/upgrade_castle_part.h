#pragma once
#include "engine/math/vector.h"
#include "engine/object/scene_object.h"

class Label;

// The tag on a block that can still be improved. It tells the prices in wood and coins, and takes them. After a paid
// upgrade, those whom the next one is too dear may watch a video instead.
class UpgradeCastlePart : public Component {
public:
    // Set by the scene.
    Ref<Label> priceText, moneyPriceText;
    Ref<SceneObject> normalUI, RVUI;
    Ref<SceneObject> tutorialPointer;
    Ref<SceneObject> watchAdIcon, spinner, noRVBoughtUI;

    Vec2 addPoint, position;  // its cell: column and row
    bool canShowRV = false;

    void Init(int woodPrice, int coinsPrice, bool tutorial, bool _canShowRv, int _level, Vec2 cell);
    void RefreshPriceUI();
    void DisableTutorialPointer();
    void DetectClick();
    // Tells whether it was paid.
    bool TriggerPanelData(bool instant);

    void ShowRVUI();
    void SetAdAvailable(bool available);
    void OnRvAvailable(bool available) { SetAdAvailable(available); }
    void OnRvNotAvailable() { SetAdAvailable(false); }
    void StartSpinner();
    void StopSpinner();
    void OnRVClick();
    void OnRVWatched(bool success);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    bool SpendAndUpgrade();
    void ShowRVWithDelay();

    int price = 0, moneyPrice = 0, level = 0;
    bool isRVButton = false, rvAvailable = false, isNoRVActive = false;
    bool cachedInstant = false;
};
