#pragma once
#include <functional>

#include "engine/object/event.h"

namespace Mistvale::Impl {

// A way by which the host may lead a player into the game: its sidebar, a friend's share, a favourite.
//
//     if (platform.IsFromSidebar) …
//     platform.IsFromSidebar.OnEnter(this, [this] { … });
class Entrance {
public:
    operator bool() const { return isUsed; }
    void Enter() {
        isUsed = true;
        entered();
    }
    // At once when the player has come this way already, and each time that they come again. Ends with its owner.
    template <class Owner>
    void OnEnter(Owner owner, std::function<void()> handler) {
        if (isUsed) handler();
        entered.Add(owner, std::move(handler));
    }
    void OffEnter(const Referable* owner) { entered.RemoveAllOf(owner); }

private:
    bool isUsed = false;
    Event<> entered;
};

}  // namespace Mistvale::Impl
