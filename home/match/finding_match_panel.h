#pragma once
#include <string>

#include "ui/panel.h"

class ImageView;
class Label;
class ProfileIcon;
struct ProfileIconData;
class UnitGrid;

// One of the two players who are about to meet.
class FMPlayerInfoCard : public Component {
public:
    // Set by the scene.
    Ref<ProfileIcon> profileIcon;
    Ref<Label> usernameField, trophiesField, rankNameField;
    Ref<ImageView> rankImage;

    void SetData(const ProfileIconData& pid, const std::string& name, int trophies);
};

// The search for an opponent, until he is found.
class FindingMatchPanel : public UIPanel::Panel {
public:
    // Set by the scene.
    Ref<FMPlayerInfoCard> playerInfoCard, opponentInfoCard;
    Ref<UnitGrid> playerUnitsHandler, opponentUnitsHandler;
    Ref<SceneObject> searchingCard, cancelButtonGO, matchStartInfoGO;

    void Open(float animTime, bool animateFade) override;
    void SetData();
    void SetOpponentData(const ProfileIconData& pid, const std::string& name, int trophies);

private:
    void ShowFound(bool found);
};
