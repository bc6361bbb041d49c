#pragma once
#include "player/arenas/rank_controller.h"
#include "ui/panel.h"

class ImageView;
class Label;
class UiParticles;

// Presents a new rank over the whole screen: the old one trembles, and turns into the new one.
class RankUpPanel : public UIPanel::Panel {
public:
    // Set by the scene.
    Ref<Label> rankNameField;
    Ref<ImageView> rankPicture;
    Ref<SceneObject> tapToContinue;
    Ref<UiParticles> confetti;

    RankData previousRank, newRank;

    void Init() override;
    void Open(float animTime = FadeSeconds, bool animateFade = true) override;
    void SetData(const RankData& previous, const RankData& next);
    void ChangeRank();
    void ForceClose();

private:
    void Show(const RankData& rank);
    Routine Present();

    bool isPresented = false;
};
