/*
 * Builds two covers on a screen of their own: one for a broken connection, one for a game lost by
 * it. Both start hidden and share the dark sheet and window that AddWindow makes. The finished
 * objects are stored in NoInternetController and AwayFromGameController, which must both be among
 * the controllers already.
 */
#include "field/battle/away_from_game_controller.h"
#include "field/battle/lost_game_pop_up.h"
#include "field/battle/no_internet_controller.h"
#include "scenes/battle/screens.h"
#include "scenes/kit/find.h"
#include "ui/motion/infinite_rotate_image.h"

namespace {

// What comes out of the dark in the middle of the screen.
Made<ImageView> AddWindow(Ui cover, const char* picture, const char* title, Vec2 size) {
    // The cover itself becomes the dark sheet and the window its child, so hiding the cover hides
    // both.
    cover.Picture("ui/white").Fill().Colour(Palette::Ink.WithAlpha(0.7f));
    auto window = cover.Panel("Window").Size(size.x, size.y);
    window.Title(Words(title));
    window.Picture(picture).Hang(0, 0.5f).At(70, 0).Size(260, 260);
    return window;
}

// The row shares the right margin of 60 and the width of 590 with the waiting line above, so the
// two form one column.
void AddCountdown(Ui window, NoInternetController& network) {
    auto row = window.Panel("Countdown", Look::Inset).Hang(1, 0).At(-60, 64).Size(590, 150);
    row.Picture("icons/clock").Hang(0, 0.5f).At(24, 4).Size(96, 96);
    row.Text(Words("connection_countdown"), 38).Hang(0, 0.5f).At(140, 0).Size(290, 110).Shrink(22).Align(0);
    network.countdownText = row.Text("", 84).Hang(1, 0.5f).At(-20, 0).Size(130, 120).Colour(Palette::Coins);
    // The whole row is handed over, so clock, words and number come and go together.
    network.inGameUI = row.Hidden().Object();
}

Ref<SceneObject> AddNoConnection(Ui screen, NoInternetController& network) {
    auto cover = screen.Box("No connection").Fill();
    auto window = AddWindow(cover, "battle/unplugged", "connection_title", {1060, 560});
    auto waiting = window.Box("Waiting").Hang(1, 1).At(-60, -150).Size(590, 140);
    auto wheel = waiting.Picture("icons/retry").At(-225, 0).Size(110, 110).Add<InfiniteRotateImage>();
    wheel->rotationMode = InfiniteRotateImage::RotationMode::Spin;
    wheel->rotationAngle = -180;
    waiting.Text(Words("connection_waiting"), 48).Hang(1, 0.5f).Size(440, 130).Shrink(26).Align(0);
    AddCountdown(window, network);
    return cover.Hidden().Object();
}

Ref<SceneObject> AddLostGame(Ui screen) {
    auto cover = screen.Box("Lost game").Fill();
    // Sits on the cover, so that the button below has a Restart to call.
    auto popUp = cover.Add<LostGamePopUp>();
    auto window = AddWindow(cover, "battle/unplugged", "result_defeat", {1060, 560});
    window.Text(Words("popups_noInternet_lose"), 48).Hang(1, 0.5f).At(-60, 30).Size(590, 200).Shrink(26);
    // Centred under the words: their column is 590 wide and 60 from the right edge, so a button of
    // 380 needs 60 + (590 - 380) / 2 = 165.
    window.Button(Words("generic_continue"), Look::Primary)
        .Hang(1, 0)
        .At(-165, 50)
        .Size(380, 130)
        .OnClick(popUp, &LostGamePopUp::Restart);
    return cover.Hidden().Object();
}

}  // namespace

void AddConnectionScreen(Ref<SceneObject> controllers) {
    Ui screen = Ui::Screen("Connection", Sheet::Connection);
    auto network = Find<NoInternetController>(controllers);
    network->noConnectionUI = AddNoConnection(screen, *network);
    // Both controllers hold the same pop-up; there is no second copy to keep in step.
    network->popUpLostGame = Find<AwayFromGameController>(controllers)->popUpLostGame = AddLostGame(screen);
}
