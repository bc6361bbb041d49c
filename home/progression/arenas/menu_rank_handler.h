#pragma once
#include "engine/ui/controls.h"

class ImageView;
class Label;

// The player's rank on the menu: its title and picture, the trophies, and how far it is to the next
// one. After a battle it counts on from where the player stood, through every rank on the way.
class MenuRankHandler : public Component {
public:
    // Set by the scene.
    Ref<Slider> progressFill;
    Ref<ImageView> rankPicture;
    Ref<Label> rankNameField, trophiesField;

    void Init(int trophies);
    void ChangeTrophies(int delta);
    void SetTrophies(int absolute);
    // Whoever goes on after the count waits for its end.
    bool IsCounting() const { return counting.IsRunning(); }

    int Trophies() const { return _trophies; }
    int RankIndex() const { return GetRankIndexForTrophies(_trophies); }
    static int GetRankIndexForTrophies(int trophies);
    static int GetFloorForRank(int index);
    static int GetCeilingForRank(int index);  // the last one has none
    static float GetProgress01(int trophies, int index);
    // Presents the way up from one rank to another. A fall is not talked about.
    static void ShowRankPanel(bool isUp, int fromIndex, int toIndex);

private:
    void ApplyRankVisuals(int index);
    void Show(int trophies, int rank, float fill);
    Routine AnimateTrophiesChange(int to);
    Routine AnimateFill(float fromFill, float toFill, int from, int to);

    int _trophies = 0;
    RoutineHandle counting;
};
