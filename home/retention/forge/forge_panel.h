#pragma once
#include <vector>

#include "engine/ui/ui_rect.h"
#include "ui/panel.h"

class ForgeLevelProgressPoint;
class ForgeStarProgressPoint;
class IProgressPoint;
class ScrollView;

// The forge as a row that ends: it shows how the stored experience is handed out, point by point, from a little before
// where the forge stands to a little behind where it will. Developers look at it; players have the
// ScrollableForgePanel.
class ForgePanel : public UIPanel::Panel {
public:
    // Set by the scene.
    Ref<ScrollView> scrollRect;
    Ref<UiRect> container;
    Ref<ForgeLevelProgressPoint> levelPointPrefab;
    Ref<ForgeStarProgressPoint> starPointPrefab;
    float pointWidth = 190;
    Vec2 minMaxFillDuration{1, 6}, minMaxSegments{2, 20};  // seconds, for so many points

    bool useDebug = false;  // these values in place of those of SetData
    int debugAccumulatedExp = 0, debugStoredExp = 0;

    std::vector<Ref<IProgressPoint>> progressPoints;  // those that are handed out, after the one that is reached
    Ref<UiRect> currentPointRT, endPointRT;

    void SetData(int accumulatedEXP, int storedExp);
    void Open(float animTime, bool animateFade) override;
    void Close(float animTime, bool animateFade) override;
    void ForceClose();
    // The more there is, the longer it takes.
    float FillDuration(int points) const;

private:
    void BuildRow();
    Ref<IProgressPoint> AddPoint(int index);
    Routine Play(float duration);
    Routine HandOut(float duration);
    Routine ShowUnlocks();
    float ScrollPositionOf(const Ref<UiRect>& point) const;
    Routine ScrollToEnd(float duration);

    int cachedAccumulatedExp = 0, cachedStoredExp = 0;
    RoutineHandle playing, handingOut;
};
