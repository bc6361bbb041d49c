/*
 * Puts the progression screens together. It finds the controllers, gives two of them their tables
 * of pictures, and then calls the builder of each screen with the menu layer, menu or controller
 * it needs. The menu's own additions come first and the trophy flights last, because those aim at
 * a label on the menu that must exist by then.
 */
#include "scenes/progression/progression_screens.h"

#include "home/progression/arenas/menu_arena_progress_tracker.h"
#include "home/progression/cards/chest_controller.h"
#include "home/progression/menu_panel.h"
#include "home/progression/training/trainers_controller.h"
#include "home/result/conclusion_controller.h"
#include "scenes/kit/find.h"
#include "scenes/menu/layers.h"
#include "scenes/progression/pieces.h"
#include "scenes/progression/screens.h"
#include "ui/panel_controller.h"

using namespace ProgressionPieces;

namespace {

// The position in names is cast to ChestType, so the order has to be that of the enum. Position 2,
// for example, becomes ChestType(2) with the words "chest_gold" and the pictures
// "chests/gold_closed" and "chests/gold_open".
void AddChestPictures(ChestController& chests) {
    const char* const names[] = {"bronze",  "silver", "gold",     "platinum", "diamond",
                                 "magical", "royal",  "champion", "legendary"};
    for (int type = 0; type < int(std::size(names)); ++type) {
        const std::string name = names[type];
        chests.chestsData.push_back({Chests::ChestType(type), "chest_" + name, "chest_info",
                                     Sprite::Find("chests/" + name + "_closed"),
                                     Sprite::Find("chests/" + name + "_open")});
    }
}

void AddTrainerPictures(TrainersController& trainers) {
    for (const char* name : {"bram", "olga", "pip", "sir_tock"}) {
        // One picture serves for both picture fields of the entry.
        const auto picture = Sprite::Find(std::string("trainers/") + name);
        trainers.trainersVisualData.push_back({name, picture, picture});
    }
}

// Trophies that fly from the middle of the screen onto the arena's card.
void AddTrophyFlights(Ui layer, ConclusionController& conclusion, Ref<UiRect> goal) {
    // The loop goes over the addresses of the two fields, so writing through flight sets the
    // controller's own references. Each burst has 9 trophies, 18 for both together.
    for (auto* flight : {&conclusion.trophiesParticle, &conclusion.trophiesParticleTwo}) {
        *flight = AddFlight(layer, "icons/trophy", 9);
        (*flight)->target = goal;
        (*flight)->life = {0.6f, 0.9f};
    }
}

}  // namespace

void AddProgressionScreens(Ref<SceneObject> controllers) {
    auto conclusion = Find<ConclusionController>(controllers);
    // The menu may be switched off while the scene is being built, so inactive objects are
    // searched as well.
    auto menu = Find<PanelController>(controllers)->canvas->GetInChildren<MenuPanel>(SceneObject::Inactive::Included);
    AddChestPictures(*Find<ChestController>(controllers));
    AddTrainerPictures(*Find<TrainersController>(controllers));
    AddArenaTracker(menu);
    AddDailyChests(menu, controllers);
    AddRankBadge(menu, controllers);
    const auto windows = On(controllers, MenuLayer::Offers);
    AddChestReminder(windows, controllers);
    AddOldPlayersPresent(windows, controllers);

    const auto layer = On(controllers, MenuLayer::Units);
    AddUnitsScreen(layer);
    AddUnitPages(layer, *Find<TrainersController>(controllers));
    AddUnitPreview(On(controllers, MenuLayer::Preview));
    AddTrainingDialogs(layer);
    AddChestScreen(On(controllers, MenuLayer::Chests));
    AddWildCardsGift(layer);
    const auto top = On(controllers, MenuLayer::Reveals);
    AddArenaMap(top);
    AddCardRewards(top);
    AddReveals(top, conclusion);
    AddRankUp(top);
    AddRankScreen(top);
    AddNewUtility(top, menu);
    // The goal is read at once and not looked up later: the tracker and its trophy label must be
    // in place before this call.
    AddTrophyFlights(top, *conclusion, menu->menuArenaProgressTracker->trophiesAmountField->Get<UiRect>());
}
