#pragma once
#include <string>

#include "engine/object/component.h"

class Label;
class ProfileIcon;
struct ProfileIconData;

// Who fights: icon, name and trophies, at the top of a battle.
class IngameProfileInfo : public Component {
public:
    // Set by the scene.
    Ref<ProfileIcon> profileIcon;
    Ref<Label> usernameField, trophiesField;

    void SetData(const ProfileIconData& pid, const std::string& name, int trophies);
};
