#pragma once
#include "engine/ui/controls.h"
#include "player/arenas/rank_controller.h"

class ImageView;
class Label;

// Shows a change of rank: the old one turns into the new one, and the trophies count through all ranks between them.
class RankScreen : public Component {
public:
    // Set by the scene.
    Ref<SceneObject> rankUpScreen;
    Ref<Label> rankUpNameText, rankInfoText, menuRankTrophiesText;
    Ref<ImageView> rankUpIconImg, rankIcon;
    Ref<Slider> rankFill;

    int previousRank = 0, currentRank = 0;

    // Comes up with the old rank, and goes by itself.
    void ShowPreviousRank();
    void ShowCurrentRank();
    void CloseRankUp();
    void ShowCurrentRankData(int previousTrophies, int newTrophies);

private:
    struct Stretch {
        int rank = 0;
        float fromFill = 0, toFill = 0;
        int from = 0, to = 0;
    };

    void ShowRank(const RankData& rank);
    void UpdateMenuRankInfo(int rank, int trophies);
    Routine Present();
    Routine Count(int from, int to);
    Routine Fill(Stretch stretch);

    RoutineHandle presenting, counting;
};

// On what moves on that screen.
class RankUpAnimEvent : public Component {
public:
    // At the height of the movement.
    void SwitchToNewRank();
};
