#pragma once
#include "scenes/kit/ui.h"

// What covers what in the menu and in a battle, from back to front. This is the only place that orders it:
//
//     AddQuestsScreen(On(controllers, MenuLayer::Hub));  // the layers may be filled in any order
enum class MenuLayer {
    // The menu, gone in a battle.
    Menu,
    Guard,  // keeps touches from it while something has its turn
    Race,
    Hub,  // the quests, and who the player is
    Castle,
    Units,
    Items,
    Shop,
    ShopBar,
    Event,
    PiggyBank,
    Chests,  // come out of all of the above
    TopBar,
    StarterPack,
    Offers,
    Reveals,  // what is new
    Search,   // for an opponent

    Battle,
    Aiming,
    Result,

    // Windows that may come up over anything.
    Week,
    Forge,
    Streak,
    Preview,  // of a unit at work
    Flights,  // of rewards, to where they are counted
    Faces,
    NameChange,
    News,
    Settings,
    PopUps,  // built when somebody asks for them
    Message,
    Loading,
    Cheats,
    Count
};

// All of them are made when the first one is asked for. The canvas of the PanelController must stand already.
Ui On(const Ref<SceneObject>& controllers, MenuLayer layer);
