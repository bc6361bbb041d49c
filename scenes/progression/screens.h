#pragma once
#include "scenes/kit/ui.h"

class ConclusionController;
class MenuPanel;
class TrainersController;

// The parts of AddProgressionScreens.

// The cards, with the trainers below the castle.
void AddUnitsScreen(Ui layer);
// One unit's page, in both of its forms.
void AddUnitPages(Ui layer, TrainersController& trainers);
// One of them at work.
void AddUnitPreview(Ui layer);
// Levelling up and training.
void AddTrainingDialogs(Ui layer);
void AddChestScreen(Ui layer);
void AddCardRewards(Ui layer);
// The new ones: units, engineers, trainers.
void AddReveals(Ui layer, Ref<ConclusionController> conclusion);
// On the menu itself: the next rewards on the way, and the chests of the day.
void AddArenaTracker(Ref<MenuPanel> menu);
void AddDailyChests(Ref<MenuPanel> menu, const Ref<SceneObject>& controllers);
// For whom goes into battle while no chest can be won.
void AddChestReminder(Ui layer, const Ref<SceneObject>& controllers);
// A present for players of older versions.
void AddOldPlayersPresent(Ui layer, const Ref<SceneObject>& controllers);
void AddArenaMap(Ui layer);
// The first time for something: a rank, what the forge has brought, wild cards.
void AddRankBadge(Ref<MenuPanel> menu, const Ref<SceneObject>& controllers);
void AddRankUp(Ui layer);
void AddRankScreen(Ui layer);
void AddNewUtility(Ui layer, Ref<MenuPanel> menu);
void AddWildCardsGift(Ui layer);
