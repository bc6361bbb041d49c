#include "field/battle/hud/ingame_profile_info.h"

#include "engine/ui/label.h"
#include "player/career/profile_icon.h"
#include "ui/format_number.h"

void IngameProfileInfo::SetData(const ProfileIconData& pid, const std::string& name, int trophies) {
    profileIcon->SetData(pid);
    usernameField->SetText(name);
    trophiesField->SetText(FormatNumber::Format(trophies));
}
