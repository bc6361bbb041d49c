/*
 * Builds a pop-up that offers a present of gems and hands it to two controllers: the reward
 * controller keeps it as its own window, and the general pop-up controller gets it in its list of
 * others. The claim button both calls the reward controller and closes the window.
 */
#include "home/result/reward_old_users_controller.h"
#include "home/store/offers/pop_up_controller.h"
#include "scenes/kit/find.h"
#include "scenes/progression/pieces.h"
#include "scenes/progression/screens.h"
#include "ui/format_number.h"

using namespace ProgressionPieces;

void AddOldPlayersPresent(Ui layer, const Ref<SceneObject>& controllers) {
    auto thanks = Find<RewardOldUsersController>(controllers);
    auto [window, popUp] = AddPopUp(layer, "OldPlayers", {1100, 760});
    window.Title(Words("oldPlayers_title")).Shrink(28);
    thanks->OldUsersRewardPopUp = popUp;
    Find<PopUpController>(controllers)->otherPopUps.push_back(popUp);
    window.Text(Words("oldPlayers_words"), 44).At(0, 180).Size(940, 130).Shrink(24);
    auto place = window.Box("Present").At(0, -20).Size(10, 10);
    place.Picture("battle/rays").Size(460, 460).Colour(Palette::Coins.WithAlpha(0.55f)).Untouchable().Spin(14);
    place.Picture("currencies/gem_4").Size(250, 250).Untouchable();
    // This number is only drawn. The claim handler gets no amount from the window, so a different
    // present has to be changed in both places.
    place.Text(FormatNumber::Format(1000), 80).At(0, -90).Size(400, 100);
    thanks->gemsParticleImage = AddFlight(layer, "icons/gem", 24);
    window.Button(Words("popups_dailyStreak_claim"), Look::Primary)
        .Hang(0.5f, 0)
        .At(0, 44)
        .Size(440, 136)
        .OnClick(thanks, &RewardOldUsersController::Reward1000Gems)
        .OnClick(popUp, &PopUp::Close);
}
