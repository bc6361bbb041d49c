#pragma once
#include "core/persistent_singleton.h"

class Label;

// What the makers want every player to know before they go on: the key "Announcement" in the
// settings of the service. It comes up once a start, and waits for the player's nod.
class GameAnnouncementController : public PersistentSingleton<GameAnnouncementController> {
public:
    // Set by the scene.
    Ref<SceneObject> Panel;
    Ref<Label> text;

    bool agreeAnnouncement = false;

    void ShowAnnouncement();
    void AgreeAnnouncement();

protected:
    void OnSingletonInit() override;
};
