#pragma once
#include <string>

#include "engine/object/component.h"

class ImageView;
class Label;
class ProfileIcon;

// Where the player stands in the world, in short.
class GlobalLeaderboardPlayerEntry : public Component {
public:
    // Set by the scene.
    Ref<Label> rankField, playerNameField, trophiesField;
    Ref<Label> totalPlayersField;  // may be absent
    Ref<ProfileIcon> profileIcon;
    Ref<Label> rankNameText;  // of the title that the trophies make
    Ref<ImageView> rankIconImg;
    int rankDisplayThreshold = 1000;

    void SetData(int rank, int trophies, int totalPlayers);
    void UpdatePlayerName(const std::string& newName);
    void UpdateProfileIcon();
    // The player comes from the menu.
    void ShowLeaderboardFromNav();
    void UpdateLeaderboardRank(int index);
    int GetCurrentRank() const { return _currentRank; }
    int GetCurrentTrophies() const { return _currentTrophies; }

private:
    void UpdateRankDisplay();

    int _currentRank = 0, _currentTrophies = 0, _totalPlayers = 0;
};
