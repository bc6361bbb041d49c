#pragma once
#include "sdk/abstract_implementation.h"

namespace Mistvale {

// The host's feed. Those who have subscribed to the game find a card there at noon of the next day.
class Feed {
public:
    static void Subscribe(Impl::AbstractImplementation& host);
    // Puts the card off for another day; who has not subscribed yet is asked.
    static void Renew(Impl::AbstractImplementation& host);

private:
    static void PutCard(Impl::AbstractImplementation& host);
};

}  // namespace Mistvale
