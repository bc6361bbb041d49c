// The starter pack's window on the days after it was bought.
#include "core/wanted_settings.h"
#include "home/store/iap/store_controller.h"
#include "home/store/offers/starter_pack_controller.h"
#include "home/store/offers/starter_pack_popup.h"
#include "player/purse/currency_controller.h"
#include "tests/scenes/game_scene.h"
#include "ui/button.h"
#include "ui/pop_up.h"

using Tessaro::Internal::IAP::StoreController;

namespace {

class StarterPackWindow : public PlayerTest {};

TEST_F(StarterPackWindow, PaysWhatADaysCardShowsFromThere) {
    WantedSettings::Add("EconomySettings.useNewEconomyForIAPs=true");  // other packs grow with the arena
    GameScene game([](SaveController& save) {
        save.Save("CurrentArenaIndex", false, 6);
        save.Save("STARTER_PACK_PURCHASED", false, true);
        save.Save("STARTER_PACK_REWARD_STATUS_LIST", false,
                  std::vector<StarterPackRewardStatus>{{0, true, true}, {1, true, true}, {2, false, true}});
    });
    const auto pack = StarterPackController::Instance;
    const auto amount = [](CurrencyType type) { return CurrencyController::Instance()->GetAmount(type); };
    const int wildCards = amount(CurrencyType::WildCard), gems = amount(CurrencyType::Gems);
    pack->OpenStarterPack();
    game.PlayFor(0.6);
    const auto card = pack->popUp->Object()->GetAllInChildren<StarterPackRewardItem>().at(2);
    game.Press(card->claimButton);
    game.PlayFor(0.4);
    KeepShot("starter_pack_third_day");
    EXPECT_EQ(amount(CurrencyType::WildCard) - wildCards, 40);
    EXPECT_EQ(amount(CurrencyType::Gems) - gems, 300);
    EXPECT_EQ(StoreController::Instance()->inPopUps.crystals->Place().Position(), card->Place().Position());
}

}  // namespace
