#pragma once
#include <memory>
#include <vector>

#include "engine/base/date_time.h"
#include "engine/math/vector.h"
#include "ui/panel.h"

class Button;
class ImageView;
class Label;
class UiRect;
struct Sprite;

// What a new block or a better one costs, how long it takes and who will do it. The works begin from here.
class BuildingPartInfoPanel : public UIPanel::Panel {
public:
    // Set by the scene.
    Ref<SceneObject> coinsGO;                           // only upgrades cost coins
    Ref<SceneObject> engineerScreen, noEngineerScreen;  // somebody is free, or nobody
    Ref<SceneObject> castlePartLevelScreen;
    Ref<Label> titleText, useText, timeToBuildTitleText, timeLeftText, coinsPriceText, woodPriceText, gemsPriceText;
    Ref<SceneObject> gemsButtonGO;
    Ref<UiRect> castleZoomPosition;  // here the camera shows the cell
    Ref<ImageView> currentCastleLevelIcon, nextCastleLevelIcon;
    std::vector<std::shared_ptr<const Sprite>> castleLevelIcons;
    Ref<Button> buildButton, upgradeButton;
    Ref<SceneObject> cellMark;  // in the world, around the tag that was tapped

    void Init() override;
    void Close(float animTime = FadeSeconds, bool animateFade = true) override;
    void ForceClose();

    // Type 0 is a new block, 1 a better one.
    void SetData(Ref<SceneObject> marker, int type, int coins, int wood, int levelIndex, bool canShowAd);
    // The engineer has learnt something meanwhile.
    void RefreshData();
    void SetTimeText();
    bool CanBuy() const;
    void InstantBuildWithGems();
    void StartBuilding();

    void OnFrame() override;

    Vec2 GetPosition() const { return position; }
    int GetGemsPrice() const { return gemsPrice; }
    bool HasEngineer() const { return engineerIndex >= 0; }

private:
    void FindOutDuration();
    void ShowPrices();
    void ShowButtons();
    bool GiveOrder() const;
    void PointAtEngineerOnce();

    int typeIndex = 0;
    Vec2 position;
    int coinsPrice = 0, woodPrice = 0, gemsPrice = 0;
    int cachedLevelIndex = 0;
    bool cachedCanShowAd = false;
    Ref<SceneObject> indicator;
    bool hadIndicator = false;
    DateTime endTime;
    int engineerIndex = -1;
    float secondsToAdd = 0;
    bool cachedForceBuilding = false;
};
