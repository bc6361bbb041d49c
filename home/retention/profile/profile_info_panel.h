#pragma once
#include <string>
#include <vector>

#include "engine/motion/tween.h"
#include "engine/ui/controls.h"
#include "ui/panel.h"

class ImageView;
class Label;
class ProfileIcon;
class WeeklyResultItem;

// Who the player is and what they have done: their battles, their best unit, their weeks.
class ProfileInfoPanel : public UIPanel::Panel {
public:
    // Set by the scene.
    Ref<ProfileIcon> profileIcon;
    Ref<Label> newIconsField;  // how many icons are new
    Ref<SceneObject> newIconsBadge;
    Ref<Label> playerNameField, trophiesField, rankNameField, playerIdField;
    Ref<ImageView> rankImage;
    Ref<SceneObject> copiedCheck;
    Ref<Label> totalBattlesField, winsField, lossesField, winRateField, winStreakField, bestStreakField;
    Ref<Label> highestTrophiesField, playtimeField;
    Ref<SceneObject> bestUnitStatGO;
    Ref<ImageView> bestUnitImage;
    Ref<Label> bestUnitField;
    Ref<WeeklyResultItem> currentResultItem, bestResultItem;
    Ref<Label> bestStatName;
    Ref<SceneObject> resultGO, noResultGO;
    Ref<SceneObject> historyResultPrefab, dropdownGrid, noEntriesYetGO;
    Ref<Label> numberOfEntriesField;
    Ref<UiRect> dropdownRect, arrowRect;

    float expandedHeight = 300, duration = 0.25f;
    Ease ease = Ease::OutCubic;
    std::vector<Ref<WeeklyResultItem>> weeklyHistory;
    bool dropdownToggled = false;

    void Open(float animTime = FadeSeconds, bool animateFade = true) override;
    void Close(float animTime = FadeSeconds, bool animateFade = true) override;
    void CloseUI();
    void UpdateProfileIcon();
    void UpdatePlayerName(std::string name);
    void OpenIconSelection();
    void CopyToClipboard();
    void ToggleDropdown();

private:
    void UpdateProfileInfo();
    void UpdatePlayerStats();
    void ShowBestUnit();
    void UpdateWeeklyRankingStats();
    void PrepareHistoryEntries();
    void ResetHistoryDropdownMenu();

    Tween _sizeTween, _arrowTween;
};
