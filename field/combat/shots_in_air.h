#pragma once
#include <vector>

#include "engine/object/component.h"
#include "engine/object/event.h"

// What the battle waits for before the other side plays: all that is still to leave for a shot, and all that flies.
// Whoever fires holds a ticket until then. If he falls before, nobody waits for what never came:
//
//     ShotsInAir::Ticket ticket;
//     co_await Seconds(0.5f);
//     ticket.Launch(ball);
class ShotsInAir : public Component {
public:
    class Ticket {
    public:
        explicit Ticket(int amount = 1);
        Ticket(const Ticket&) = delete;
        ~Ticket();
        // From here on it is waited for until it has ended, or is gone.
        void Launch(const Ref<SceneObject>& projectile, bool playSound = true);
        // The same for what neither the camera nor an arrow follows.
        void LaunchUnseen(const Ref<SceneObject>& projectile);
        // One that doesn't come.
        void GiveBack();

    private:
        void Take();

        int left;
    };

    static inline Ref<ShotsInAir> instance;

    std::vector<Ref<SceneObject>> projectiles;  // that fly, and are to be seen
    int projectilesAmount = 0;                  // still to end in this shot, also those yet to be launched

    Event<> onEnded;     // one that flew
    Event<> onAllEnded;  // there is nothing left to wait for

    static void End(const Ref<SceneObject>& projectile);
    static void StopPlayingWindWhistle();

    void AddProjectileToAmount(int amount) { projectilesAmount += amount; }
    void AddProjectile(const Ref<SceneObject>& projectile, bool playSound = true);
    void ProjectileDestroyed();
    // Every frame of a battle.
    void Watch(bool isShotInProgress);

    void OnWoken() override { instance = this; }
    void OnDestroyed() override { StopPlayingWindWhistle(); }  // a battle may end before its shots do

private:
    void TakeBackLost();
    bool IsAnythingToCome() const;

    std::vector<Ref<SceneObject>> unseen;
    int projectileSoundIndex = -1;
    float secondsInVain = 0;  // how long a shot has gone on with nothing to come of it
};
