#include "battle/result/conclusion_controller.h"
#include "castle/works/new_engineer_panel.h"
#include "progression/training/trainer_info_panel.h"
#include "scenes/progression/pieces.h"
#include "scenes/progression/screens.h"
#include "ui/motion/infinite_rotate_image.h"

using namespace ProgressionPieces;

namespace {

// A sheet of light over everything; a tap anywhere goes on.
Made<UiRect> AddSheet(Ui layer, const char* name, const char* title, Ref<ConclusionController> conclusion) {
    auto sheet = layer.Box(name).Fill();
    auto shade = sheet.Picture("ui/white").Fill(-400, -400, -400, -400).Colour(Color::Hex(0x2A1A52).WithAlpha(0.94f));
    Made<::Button>(shade.Add<::Button>()).OnClick(conclusion, &ConclusionController::Continue);
    auto rays = sheet.Picture("battle/rays").Size(2300, 2300).Untouchable().Colour(Palette::Coins.WithAlpha(0.45f));
    auto turn = rays.Add<InfiniteRotateImage>();
    turn->rotationMode = InfiniteRotateImage::RotationMode::Spin;
    turn->rotationAngle = 14;
    sheet.Text(Words(title), 92).At(0, 400).Size(1500, 130)->Change([](TextFormat& f) { f.smallestSize = 40; });
    return sheet;
}

Ref<Label> AddName(Ui sheet) {
    auto name = sheet.Text("", 84).At(0, -330).Size(1400, 120);
    name->SetColor(Palette::Coins);
    return name;
}

Ref<ImageView> AddPerson(Ui sheet, Ref<ImageView>& frame) {
    auto plate = sheet.Panel("Portrait", Look::Common).At(0, 20).Size(470, 470).Untouchable();
    plate.Add<PopInOnEnable>();
    frame = plate;
    return plate.Picture("icons/star").Fill(30, 40, 30, 24).Untouchable();
}

}  // namespace

void AddReveals(Ui layer, Ref<ConclusionController> conclusion) {
    auto card = AddSheet(layer, "NewUnit", "reveal_unit", conclusion);
    auto place = card.Box("Card").At(0, 20).Size(cardSize.x, cardSize.y);
    place->Place().SetLocalScale(Vec3::One() * 1.8f);
    auto pop = place.Box("Pop").Fill();
    pop.Add<PopInOnEnable>();
    conclusion->newCardMenuUnitItem = FillUnitCard(pop);
    conclusion->newCardMenuUnitItem->piecesSlider->Object()->SetActive(false);
    conclusion->newCardMenuUnitItem->unitLevelField->Object()->Parent()->SetActive(false);
    conclusion->newCardNameText = AddName(card);
    auto confetti = AddFlight(card, "effects/star", 60);
    confetti->duration = 0.4f;
    confetti->burst = {300, 1100};
    confetti->size = {40, 100};
    confetti->sizeAtEnd = 0;
    confetti->SetColor(Color::Hex(0xFFE27A));
    conclusion->confettiParticle = confetti;
    conclusion->newCardScreen = card.Hidden().Object();

    auto engineer = AddSheet(layer, "NewEngineer", "castle_newEngineer", conclusion);
    auto builder = engineer.Add<NewEngineerPanel>();
    builder->engineerIcon = AddPerson(engineer, builder->engineerBg);
    builder->engineerNameText = AddName(engineer);
    conclusion->newEngineerScreen = engineer.Hidden().Object();

    auto trainer = AddSheet(layer, "NewTrainer", "reveal_trainer", conclusion);
    auto teacher = trainer.Add<NewTrainerPanel>();
    teacher->trainerIcon = AddPerson(trainer, teacher->trainerBg);
    teacher->trainerNameText = AddName(trainer);
    conclusion->newTrainerScreen = trainer.Hidden().Object();

    conclusion->tapToContinueGO =
        layer.Text(Words("generic_tapToContinue"), 50).Hang(0.5f, 0).At(0, 40).Size(1000, 70).Hidden().Object();
}
