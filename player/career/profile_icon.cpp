#include "player/career/profile_icon.h"

#include "engine/ui/image_view.h"
#include "player/career/profile_info_controller.h"

void ProfileIcon::SetData(const std::string& iconId) {
    SetData(ProfileInfoController::Instance()->GetProfileIconData(iconId));
}

void ProfileIcon::SetData(int orderIndex) {
    SetData(ProfileInfoController::Instance()->GetProfileIconData(orderIndex));
}

void ProfileIcon::SetData(const ProfileIconData& data) {
    cachedId = data.id;
    if (icon) icon->SetSprite(Sprite::Find(data.icon));
}
