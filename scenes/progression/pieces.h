#pragma once
#include "engine/ui/canvas_group.h"
#include "engine/ui/ui_particles.h"
#include "home/progression/arenas/arena_unlock.h"
#include "home/progression/cards/menu_unit_item.h"
#include "home/progression/training/ui_trainer_panel.h"
#include "scenes/kit/window.h"
#include "ui/button.h"
#include "ui/panel.h"

// Pieces that the screens of cards, chests and arenas share.
namespace ProgressionPieces {

constexpr Vec2 cardSize{216, 284};

Ref<Tessaro::Background> PlateOf(const Made<ImageView>& panel);
// A portrait that can lose its colours.
Ref<ImageView> AddPortrait(Ui parent, float margin);

// The bar of pieces, its two colours, and the wild card beside it.
Ref<MenuUnitItemSlider> AddPiecesBar(Ui parent, Vec2 size, Ref<Label>& amount);
// The card of a unit, without a place yet.
Ref<MenuUnitItem> FillUnitCard(Ui card);
Ref<SceneObject> MakeUnitCard();
Ref<SceneObject> MakeRewardCard();  // with "12x" below it
Ref<ArenaUnlockDisplay> AddUnlockDisplay(Ui parent, float size);

// A price or another number with its picture.
Ref<Label> AddAmount(Ui parent, const char* icon, Vec2 at, float width = 200);
Ref<UITrainerPanel> AddTrainer(Ui parent, Vec2 at);
// Pictures that burst from a place and fly on.
Ref<UiParticles> AddFlight(Ui parent, const char* picture, int count = 12);

// Light over everything, for what is presented on it. A tap anywhere is for the button that it gives.
Made<::Button> AddLight(Ui sheet, const std::string& title, Ref<Label>* titleField = nullptr);
Ref<Label> AddRevealedName(Ui sheet);
Ref<UiParticles> AddConfetti(Ui sheet);

}  // namespace ProgressionPieces
