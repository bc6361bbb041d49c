#pragma once
#include <functional>

#include "core/persistent_singleton.h"

// Begins a scene anew behind the loading screen: the game scene after every battle, after a
// change of language, and when a battle is given up. The cover stays up: the new scene takes
// it away when it is ready.
class SceneReloader : public PersistentSingleton<SceneReloader> {
public:
    using Handler = std::function<void()>;

    // One at a time: who asks meanwhile is passed over. Scene -1 is the one that is on.
    void RestartScene(int buildIndex, Handler onAfterLoad = {});
    void RestartActiveScene(Handler onAfterLoad = {}) { RestartScene(-1, std::move(onAfterLoad)); }

private:
    Routine Reload();

    bool isRestarting = false;
    int targetBuildIndex = -1;
    Handler onAfterLoad;
};
