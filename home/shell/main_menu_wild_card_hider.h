#pragma once
#include <utility>

#include "engine/ui/layout.h"

// The menu shows wild cards only while some are flying in, or a window deals with them.
class MainMenuWildCardHider : public Component {
public:
    Ref<SceneObject> wildCardDisplay;

    // For a window.
    void HideWildCardDisplay() { Switch(false, flights); }
    void ShowWildCardDisplay() { Switch(true, flights); }

private:
    friend class WildCardsInAir;

    // The counters beside it make room.
    void Switch(bool isWantedNow, int flightsNow) {
        isWanted = isWantedNow;
        flights = flightsNow;
        wildCardDisplay->SetActive(isWanted || flights > 0);
        if (auto row = wildCardDisplay->Parent()->Get<LayoutGroup>()) row->LayOutSoon();
    }

    bool isWanted = false;
    int flights = 0;
};

// Goes with a flight, and keeps the counter there as long as it lives, however the flight ends.
class WildCardsInAir {
public:
    explicit WildCardsInAir(Ref<MainMenuWildCardHider> shown) : hider(std::move(shown)) { Count(1); }
    ~WildCardsInAir() { Count(-1); }
    WildCardsInAir(const WildCardsInAir&) = delete;

private:
    void Count(int change) {
        if (hider) hider->Switch(hider->isWanted, hider->flights + change);
    }

    Ref<MainMenuWildCardHider> hider;
};
