// The way from the menu into the event that is on.
#include "home/store/chain_offer/chain_offer_pop_up.h"
#include "home/store/events/monetization_event_controller.h"
#include "home/store/events/monetization_event_menu_button.h"
#include "home/store/offers/pop_up_controller.h"
#include "player/career/game_controller.h"
#include "sdk/network_date_time.h"
#include "tests/scenes/game_scene.h"
#include "ui/pop_up.h"

using MonetizationEvents::MonetizationEventController;
using MonetizationEvents::MonetizationEventMenuButton;

namespace {

class EventButton : public PlayerTest {
protected:
    EventButton() : PlayerTest({2160, 1080}) {}

    void Begin(int arena, DateTime now) {
        Mistvale::NetworkDateTime::UpdateNetworkDateTime(now);
        game.emplace([arena](SaveController& save) {
            save.Save("CurrentArenaIndex", false, arena);
            save.Save("PlayerStats", false, PlayerStats::SaveData{.wins = 12, .losses = 4, .gameAmount = 16});
        });
        for (auto& offer : PopUpController::Instance()->offers)
            if (offer.popUp->isOpen) offer.popUp->Close();
        RunningGame::PlayFor(0.5);
        button = SceneObject::Find<MonetizationEventMenuButton>();
    }
    void Press() const {
        RunningGame::Press(button->buttonContainer);
        RunningGame::PlayFor(0.6);
    }

    std::optional<GameScene> game;
    Ref<MonetizationEventMenuButton> button;
};

TEST_F(EventButton, ComesWithTheArenaOfEvents) {
    Begin(1, {2026, 3, 3, 12});
    EXPECT_FALSE(button->buttonContainer->IsActive());
    EXPECT_FALSE(button->GetCurrentEvent());
}

TEST_F(EventButton, LeadsIntoTheEventUntilItsEnd) {
    Begin(2, {2026, 3, 1, 22, 30});
    ASSERT_TRUE(button->buttonContainer->IsActive());
    EXPECT_TRUE(button->notificationDot->IsActive());
    EXPECT_EQ(button->timerText->Text(), "7h 29m");
    const auto icon = button->iconImage->GetSprite();
    KeepShot("event_button");
    Mistvale::NetworkDateTime::UpdateNetworkDateTime({2026, 3, 2, 5, 55, 55});
    RunningGame::PlayFor(0.1);
    EXPECT_EQ(button->timerText->Text().substr(0, 4), "4m 0") << "four seconds";

    Press();
    auto window = ChainOfferPopUp::Instance();
    EXPECT_TRUE(window->IsOpen());
    EXPECT_FALSE(button->notificationDot->IsActive());

    // The next one begins while the player looks at this one.
    Mistvale::NetworkDateTime::UpdateNetworkDateTime({2026, 3, 2, 6});
    RunningGame::PlayFor(1.5);
    EXPECT_FALSE(window->IsOpen());
    EXPECT_TRUE(button->buttonContainer->IsActive());
    EXPECT_TRUE(button->notificationDot->IsActive());
    EXPECT_NE(button->iconImage->GetSprite(), icon);
    KeepShot("event_button_next");
}

}  // namespace
