/*
 * Builds three full-size sheets that present a new unit, engineer or trainer, and a single "tap to
 * continue" label for them. Each sheet starts hidden and is handed to the ConclusionController,
 * together with the fields to fill before it is shown. A tap on a sheet's light tells that
 * controller to go on.
 */
#include "home/progression/training/trainer_info_panel.h"
#include "home/result/conclusion_controller.h"
#include "home/workshop/works/new_engineer_panel.h"
#include "scenes/progression/pieces.h"
#include "scenes/progression/screens.h"

using namespace ProgressionPieces;

namespace {

Made<UiRect> AddSheet(Ui layer, const char* name, const char* title, Ref<ConclusionController> conclusion) {
    auto sheet = layer.Box(name).Fill();
    // The handler outlives this call, so it captures the reference by value.
    AddLight(sheet, Words(title))->onClick.Add(conclusion, [conclusion] { conclusion->SetContinueConclusion(true); });
    return sheet;
}

// Returns the picture and writes its plate into frame, so one call fills both fields of a panel.
Ref<ImageView> AddPerson(Ui sheet, Ref<ImageView>& frame) {
    auto plate = sheet.Panel("Portrait", Look::Common).At(0, 20).Size(470, 470).Untouchable();
    plate.Add<PopInOnEnable>();
    frame = plate;
    return plate.Picture("icons/star").Fill(30, 40, 30, 24).Untouchable();
}

void AddUse(Ui sheet, const char* words) { sheet.Text(Words(words), 46).At(0, 306).Size(1500, 66).Shrink(26); }

}  // namespace

void AddReveals(Ui layer, Ref<ConclusionController> conclusion) {
    auto card = AddSheet(layer, "NewUnit", "reveal_unit", conclusion);
    auto place = card.Box("Card").At(0, 20).Size(cardSize.x, cardSize.y);
    // Enlarges the card of 216 by 284 to about 389 by 511. PopInOnEnable goes on a box inside, so
    // that it and this scale don't work on the same rectangle.
    place->Place().SetLocalScale(Vec3::One() * 1.8f);
    auto pop = place.Box("Pop").Fill();
    pop.Add<PopInOnEnable>();
    conclusion->newCardMenuUnitItem = FillUnitCard(pop);
    conclusion->newCardMenuUnitItem->piecesSlider->Object()->SetActive(false);
    // Without a bar below it, the portrait stands on the card's edge.
    conclusion->newCardMenuUnitItem->unitImage->Object()->Parent()->Get<UiRect>()->Stretch(10, 14, 10, 64);
    // Hides the whole plate and not just its text, which would leave an empty plate on the card.
    conclusion->newCardMenuUnitItem->unitLevelField->Object()->Parent()->SetActive(false);
    conclusion->newCardNameText = AddRevealedName(card);
    conclusion->confettiParticle = AddConfetti(card);
    conclusion->newCardScreen = card.Hidden().Object();

    auto engineer = AddSheet(layer, "NewEngineer", "castle_newEngineer", conclusion);
    auto builder = engineer.Add<NewEngineerPanel>();
    builder->engineerIcon = AddPerson(engineer, builder->engineerBg);
    builder->engineerNameText = AddRevealedName(engineer);
    AddUse(engineer, "reveal_engineer_use");
    conclusion->newEngineerScreen = engineer.Hidden().Object();

    auto trainer = AddSheet(layer, "NewTrainer", "reveal_trainer", conclusion);
    auto teacher = trainer.Add<NewTrainerPanel>();
    teacher->trainerIcon = AddPerson(trainer, teacher->trainerBg);
    teacher->trainerNameText = AddRevealedName(trainer);
    AddUse(trainer, "reveal_trainer_use");
    conclusion->newTrainerScreen = trainer.Hidden().Object();

    // Belongs to the layer and not to a sheet, so it can be shown with whichever sheet is up.
    conclusion->tapToContinueGO =
        layer.Text(Words("generic_tapToContinue"), 50).Hang(0.5f, 0).At(0, 40).Size(1000, 70).Hidden().Object();
}
