#include "home/shell/game_announcement_controller.h"

#include "engine/ui/label.h"
#include "sdk/mv.h"
#include "sdk/remote_config.h"

void GameAnnouncementController::OnSingletonInit() {
    Mistvale::MV::OnInitialize([self = Ref<GameAnnouncementController>(this)] {
        if (self) self->ShowAnnouncement();
    });
}

void GameAnnouncementController::ShowAnnouncement() {
    const std::string words = Mistvale::RemoteConfig::Instance().GetCustomString("Announcement");
    if (words.empty() || agreeAnnouncement) return;
    text->SetText(words);
    Panel->SetActive(true);
}

void GameAnnouncementController::AgreeAnnouncement() {
    agreeAnnouncement = true;
    Panel->SetActive(false);
}
