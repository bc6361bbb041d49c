#pragma once
#include <vector>

#include "engine/ui/scroll_view.h"
#include "ui/panel.h"

class Label;
class WLBFakePlayerItem;
class WLBMilestoneItem;

// The base of the two panels that list the whole week: a row for each rival and a divider for
// each reward, below the last rank that earns it. Their rows are made once a scene.
class WeeklyLeaderboardList : public UIPanel::Panel {
public:
    // Set by the scene.
    Ref<UiRect> contentRect;
    Ref<ScrollView> scrollRect;
    Ref<SceneObject> fakePlayerPrefab, milestonePrefab;
    Ref<Label> weekEndTimerField;

    std::vector<Ref<WLBFakePlayerItem>> fakePlayerItems;
    std::vector<Ref<WLBMilestoneItem>> milestoneItems;

    void PrepareItems();

    // Where the list must stand to show something in its middle. The instant form reads a row's
    // place in the layout, the other one where it is on the screen.
    Vec2 CalculateFocusedScrollPosition(Ref<UiRect> item, bool isInstant) const;
    Vec2 CalculateFocusedScrollPosition(Vec2 focusPoint) const;

protected:
    // The week goes on while somebody looks at it.
    void ShowTimeLeft(const char* endsIn, const char* look = "") const;
    void LayOut() const;
    void JumpTo(Ref<UiRect> item);
    float HiddenHeight() const { return contentRect->Size().y - scrollRect->Get<UiRect>()->Size().y; }
};
