#pragma once
#include <map>

#include "engine/ui/scroll_view.h"
#include "home/progression/arenas/animated_shortcut.h"
#include "home/progression/arenas/ap_arena_item.h"
#include "ui/panel.h"

// What the next arena brings that the player has not reached.
struct NextBigUnlockData {
    Ref<UiRect> rect;
    ArenaUnlock unlock;
};

// The map of all arenas, island by island. Whoever scrolls away from the castle or from the next great
// reward finds a button at the edge that leads back.
class ArenaProgressionPanel : public UIPanel::Panel {
public:
    // Set by the scene.
    Ref<Button> homeButton;
    bool virtualizeArenas = true;  // islands out of sight cost nothing
    int arenaWindowRadius = 1;
    std::vector<Ref<APArenaItem>> arenas;
    Ref<SceneObject> milestoneTemplate;
    std::vector<Ref<ArenaUnlockDisplay>> nextBigUnlockDisplays;  // on the buttons that lead there
    Ref<ScrollView> scrollRect;
    Ref<UiRect> viewport, content;
    float viewportOpenX = 0.4f, viewportFocusX = 0.5f;
    Ref<AnimatedShortcut> buttonA, buttonB;  // to the castle: off to the left, off to the right
    Ref<AnimatedShortcut> buttonC, buttonD;  // to the great reward: off to the right, off to the left
    float scrollSpeed = 5;

    void Init() override;
    void Open(float animTime = FadeSeconds, bool animateFade = true) override;
    void Close(float animTime = FadeSeconds, bool animateFade = true) override;
    void ForceClose();
    void SetToOpenAtCurrentProgress() { openAtCurrentProgress = true; }
    void SetToOpenAtNextBigReward() { openAtCurrentProgress = false; }
    void ToggleHomeButton(bool on);

    // Told by the islands.
    void SetActiveCastleHandle(const ActiveCastleHandleData& castle);
    void SetNextBigUnlockData(const NextBigUnlockData& data);

    void ScrollToTarget(Ref<UiRect> target, bool smooth, float viewportX);
    void ScrollToCastle() { ScrollToTarget(activeCastleHandleData.rect, true, viewportFocusX); }
    void ScrollToBigUnlock() { ScrollToTarget(nextBigUnlockData.rect, true, viewportFocusX); }
    const ActiveCastleHandleData& Castle() const { return activeCastleHandleData; }

private:
    void Prepare();
    void Refill();
    void OnMoved();
    void UpdateShortcuts();
    void ActivateIslands();
    int FocusedIsland() const;
    void SetIsland(const Ref<APArenaItem>& island, bool isActive);
    Routine RefreshLater(Ref<APArenaItem> island);
    Routine ScrollIE(Ref<UiRect> target, bool smooth, float viewportX);
    // -1 off to the left, 1 off to the right, 0 in sight.
    int SideOf(const Ref<UiRect>& target) const;
    float FocusLine(float viewportX) const;

    ActiveCastleHandleData activeCastleHandleData;
    NextBigUnlockData nextBigUnlockData;
    int nextBigUnlockArenaIndex = -1;
    std::map<APArenaItem*, bool> arenaRenderActiveState;
    RoutineHandle scrollRoutine;
    bool openAtCurrentProgress = true;
};
