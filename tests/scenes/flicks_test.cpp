// Quick hands on slow computers: a flick sends a list on its way, and never uses what it began on.
#include "engine/ui/reach.h"
#include "home/progression/arenas/arena_progression_panel.h"
#include "home/store/iap/store_controller.h"
#include "home/store/iap/ui_item.h"
#include "player/purse/currency_controller.h"
#include "tests/engine/app/hand.h"
#include "tests/scenes/game_scene.h"
#include "ui/panel_controller.h"

using Tessaro::Internal::IAP::StoreController;
using Tessaro::Internal::IAP::UIItem;

namespace {

class Flicks : public PlayerTest {
protected:
    // To the left, where the rows of the shop and the islands of the map go on.
    void Flick(Vec2 from) {
        hand.Press(from);
        hand.Move({-100, 0}, 0.05);
        hand.LetGo();
        hand.Rest(0.2);
    }

    GameScene game{[](SaveController& save) {
        save.Save("CurrentArenaIndex", false, 4);
        save.Save("CurrentTrophies", false, 900);
    }};
    Hand hand{15};
};

TEST_F(Flicks, BuyNothing) {
    auto purse = CurrencyController::Instance();
    purse->ChangeAmount(CurrencyType::Gems, 50000, PlacementType::None);
    const int gems = purse->GetAmount(CurrencyType::Gems);
    auto store = StoreController::Instance();
    store->OpenShop();
    int flicks = 0;
    for (const auto section : {ShopSectionType::Offers, ShopSectionType::Currnecy, ShopSectionType::Units}) {
        store->OpenSectionFromNavbar(int(section));
        game.PlayFor(1);
        const auto row = store->GetScrollView(section);
        for (const auto& item : row->Object()->GetAllInChildren<UIItem>()) {
            row->SetNormalizedPosition({0, 1});
            const Ref<SceneObject> price = item->purchaseButton ? item->purchaseButton->Object() : nullptr;
            if (!price || !IsInReach(*price)) continue;
            const float before = row->content->AnchoredPosition().x;
            Flick(MiddleOf(*price));
            EXPECT_LT(row->content->AnchoredPosition().x, before - 60) << item->Object()->name;
            ++flicks;
        }
    }
    EXPECT_GT(flicks, 5);
    EXPECT_EQ(purse->GetAmount(CurrencyType::Gems), gems);
}

// The map went on gliding from there, and the castle was gone again.
TEST_F(Flicks, AreOverWhereTheMapLeadsBackToTheCastle) {
    PanelController::Instance()->OpenSinglePanel<ArenaProgressionPanel>();
    game.PlayFor(1);
    const auto map = PanelController::Find<ArenaProgressionPanel>();
    std::vector<float> places;
    for (const bool isGliding : {false, true}) {
        while (!map->buttonA->IsShown()) Flick(Canvas::ScreenSize() / 2);
        if (!isGliding) game.PlayFor(4);
        hand.Tap(MiddleOf(*map->buttonA->Object()));
        hand.Rest(3);
        places.push_back(map->Castle().rect->Place().Position().x);
    }
    EXPECT_NEAR(places[0], places[1], 2);
}

}  // namespace
