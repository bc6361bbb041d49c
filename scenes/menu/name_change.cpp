#include "scenes/menu/name_change.h"

#include "scenes/kit/window.h"

void AddNameChange(Ui canvas, Ref<GameController> game) {
    auto sheet = canvas.Box("NameChange").Fill();
    auto [window, cross] = AddWindow(sheet, "Window", {1040, 560});
    window.At(0, 120).Add<PopInOnEnable>();
    window.Title(Words("name_change_title"));
    game->nameInput = window.Input(Words("name_change_hint")).At(0, 40).Size(820, 120);
    game->nameInput->onEntered.Add(game, &GameController::ChangeName);
    game->nameChangeError = window.Text("", 38).At(0, -60).Size(900, 60).Colour(Color::Hex(0xFF9C8F)).Hidden();
    window.Button(Words("generic_done"), Look::Primary)
        .Hang(0.5f, 0)
        .At(0, 50)
        .Size(400, 124)
        .OnClick(game, &GameController::ChangeName);
    game->nameChangeCloseButton = cross.OnClick(game, &GameController::CloseNameChange).Object();
    game->nameChangeGO = sheet.Hidden().Object();
}
