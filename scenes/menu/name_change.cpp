#include "scenes/menu/name_change.h"

#include "ui/motion/pop_in_on_enable.h"

void AddNameChange(Ui canvas, Ref<GameController> game) {
    auto dim = canvas.Picture("ui/white").Fill().Colour(Palette::Ink.WithAlpha(0.6f));
    auto window = dim.Panel("NameChange").At(0, 120).Size(1040, 560);
    window.Add<PopInOnEnable>();
    window.Title(Words("name_change_title"));
    game->nameInput = window.Input(Words("name_change_hint")).At(0, 40).Size(820, 120);
    game->nameChangeError = window.Text("", 38).At(0, -60).Size(900, 60).Colour(Color::Hex(0xFF9C8F)).Hidden();
    window.Button(Words("generic_done"), Look::Primary)
        .Hang(0.5f, 0)
        .At(0, 50)
        .Size(400, 124)
        .OnClick(game, &GameController::ChangeName);
    game->nameChangeCloseButton = window.IconButton("close", Look::Danger)
                                      .Hang(1, 1)
                                      .At(36, 36)
                                      .Size(108, 108)
                                      .OnClick(game, &GameController::CloseNameChange)
                                      .Object();
    game->nameChangeGO = dim.Hidden().Object();
}
