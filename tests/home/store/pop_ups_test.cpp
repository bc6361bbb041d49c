// Which offer comes up over the menu, and when.
#include <set>

#include "engine/math/random.h"
#include "engine/ui/label.h"
#include "engine/ui/ui_rect.h"
#include "home/result/timed_offer_pop_up.h"
#include "home/retention/forge/forge_controller.h"
#include "home/store/iap/store_controller.h"
#include "home/store/offers/pop_up_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/career/game_controller.h"
#include "player/catalogue/so_holder.h"
#include "player/lessons/tutorial_controller.h"
#include "sdk/network_date_time.h"
#include "tests/core/game_world.h"
#include "ui/pop_up.h"

using Tessaro::Internal::IAP::StoreController;

namespace {

constexpr const char* special = PopUpController::SpecialOfferPopupId;
constexpr const char* loss = "ravelok.loss.offer";

class Offers : public GameWorld {
protected:
    Offers() {
        SaveController::Instance()->Save("TutorialIndex", false, 20);
        ComeOn(0);
        Begin();
    }
    ~Offers() override { Random::ForgetScript(); }

    // The menu after a battle or a start of the game.
    void Begin() {
        Start<SOHolder, GameController, ArenaProgressionController, TutorialController, StoreController,
              PopUpController>();
        ArenaProgressionController::Instance()->currentArenaIndex = arena;
        offers = PopUpController::Instance();
        for (const char* id : {special, "a", "b", "c", loss, PopUpController::UltimatePackId})
            offers->offers.push_back({id, SceneObject::Create(id)->Add<PopUp>(), {}});
        for (auto& offer : offers->offers) offer.popUp->Object()->SetActive(false);
    }
    static void ComeOn(double hours) {
        Mistvale::NetworkDateTime::UpdateNetworkDateTime(DateTime(2026, 3, 1) + TimeSpan::FromHours(hours));
    }
    void Buy(const std::string& id) {
        StoreController::Instance()->AddIAPItemData(Tessaro::Internal::IAP::IAPItemData::Now(id));
    }
    // What is seen, and closed by the player.
    std::string Seen() {
        Frames(60, 0.02);
        std::string seen;
        for (auto& offer : offers->offers)
            if (offer.popUp->isOpen) {
                seen += offer.id;
                offer.popUp->Close();
            }
        Frames(30, 0.02);
        return seen;
    }
    std::string Next() {
        offers->ShowRandomPopUp();
        return Seen();
    }

    int arena = 1;
    Ref<PopUpController> offers;
};

TEST_F(Offers, TakeTurns) {
    Buy("b");
    for (int round = 0; round < 2; ++round) {
        std::set<std::string> seen;
        for (int i = 0; i < 3; ++i) seen.insert(Next());
        EXPECT_EQ(seen, (std::set<std::string>{"a", "c", special}));
    }
}

// Whoever always shows what it tells sees each offer once in a round, and none twice running.
TEST_F(Offers, TellWhichWouldComeNextInAShuffledRound) {
    arena = 2;  // the ultimate pack is offered, too
    Begin();
    offers->ForceRealShowPopupOnce("a");
    int last = 1;
    for (int round = 0; round < 3; ++round) {
        std::set<int> seen;
        for (size_t i = 0; i < offers->offers.size(); ++i) {
            const int next = PopUpController::GetUpcomingChildIndex();
            EXPECT_NE(next, last);
            seen.insert(last = next);
            offers->ForceRealShowPopupOnce(offers->offers.at(size_t(next)).id);
        }
        EXPECT_EQ(seen.size(), offers->offers.size());
    }
}

TEST_F(Offers, StayAwayFromWhoCannotUseThem) {
    arena = 0;
    Begin();
    EXPECT_EQ(Next(), "");
    arena = 1;
    Begin();
    offers->ForceRealShowPopupOnce(PopUpController::UltimatePackId);  // its units are for later arenas
    EXPECT_EQ(Seen(), "");
    offers->ForceRealShowPopupOnce("a");
    EXPECT_EQ(Seen(), "a");
    Buy("a");
    offers->ForceRealShowPopupOnce("a");
    EXPECT_EQ(Seen(), "");
}

TEST_F(Offers, ComeOneAtATime) {
    offers->ForceShowPopupOnce("c");
    offers->ShowRandomPopUp();
    offers->ShowRandomPopUp();
    EXPECT_EQ(Seen(), "c");
    offers->ForceRealShowPopupOnce("a");
    offers->ForceRealShowPopupOnce("b");
    EXPECT_EQ(Seen(), "b");
    offers->ForceRealShowPopupOnce("a");
    offers->HideAll();
    EXPECT_EQ(Seen(), "");
}

TEST_F(Offers, PreferOneAtItsChance) {
    offers->prioritizedPopupId = special;
    arena = 2;
    Begin();
    offers->prioritizedPopupId = special;
    Random::Script({0.7});
    EXPECT_EQ(Next(), special);
    Random::Script({0.9});
    EXPECT_NE(Next(), special);
}

TEST_F(Offers, WaitForEveryThirdBattleAndVisit) {
    offers->showEveryN = 3;
    EXPECT_NE(Next(), "");  // the first one since the game was started
    EXPECT_EQ(Next(), "");
    EXPECT_NE(Next(), "");
    offers->ForceShowOnce();
    EXPECT_NE(Next(), "");
    std::string visits;
    for (int i = 0; i < 7; ++i) {
        offers->OnMainMenuOpened();
        visits += Seen().empty() ? '-' : '+';
    }
    EXPECT_EQ(visits, "---+--+");
}

TEST_F(Offers, ShowTheSpecialOneOnceByThemselves) {
    offers->OnMainMenuOpened();
    EXPECT_EQ(Seen(), "");
    saves->SetInt("MoveUnitsTutorialFinished", 1);
    offers->OnMainMenuOpened();
    EXPECT_EQ(Seen(), special);
    offers->OnMainMenuOpened();
    EXPECT_EQ(Seen(), "");
}

TEST_F(Offers, BeginOnceWithTheSpecialOneBeyondTheFirstArena) {
    const auto startGame = [this](int where) {
        RestartProcess();
        arena = where;
        Begin();
        offers->prioritizedPopupId = special;  // otherwise it waits for the third arena
        offers->ShowPopUpAtStart();
        return Seen();
    };
    EXPECT_EQ(startGame(0), "");
    EXPECT_EQ(startGame(1), special);
    EXPECT_NE(startGame(1), special);
}

// A lost battle.

class LossOffer : public Offers {
protected:
    void Lose() {
        offers->ForceShowLosePopup();
        EnterMenu();
    }
    void EnterMenu() {
        Begin();
        auto object = SceneObject::Create("Timer");
        timer = object->Add<TimedOfferPopUp>();
        timer->buttonTimerText = AddText();
        timer->popUpTimerText = AddText();
        timer->lossOfferButton = SceneObject::Create("Button", object);
        timer->lossOfferPopUp = offers->offers[4].popUp;
        Frames(1);
    }
    static Ref<Label> AddText() {
        auto text = SceneObject::Create("Text");
        text->Add<UiRect>();
        return text->Add<Label>();
    }
    bool IsButtonShown() const { return timer->lossOfferButton->IsActive(); }

    Ref<TimedOfferPopUp> timer;
};

TEST_F(LossOffer, StandsForADayAndRestsForAnother) {
    Lose();
    EXPECT_EQ(Next(), loss);
    EXPECT_TRUE(IsButtonShown());
    ComeOn(23.49);
    Frames(1);
    EXPECT_EQ(timer->buttonTimerText->Text(), "00h 30m");
    offers->OpenLoseOfferFromButton();
    EXPECT_TRUE(timer->lossOfferPopUp->isOpen);
    ComeOn(24.1);
    Frames(30, 0.02);
    EXPECT_FALSE(IsButtonShown());
    EXPECT_FALSE(timer->lossOfferPopUp->isOpen);

    ComeOn(40);
    Lose();
    EXPECT_NE(Next(), loss);
    EXPECT_FALSE(IsButtonShown());
    ComeOn(49);
    Lose();
    EXPECT_EQ(Next(), loss);
    EXPECT_TRUE(IsButtonShown());
}

TEST_F(LossOffer, IsNoneForWhoHasWonSince) {
    offers->ForceShowLosePopup();
    SaveController::Instance()->Save("PlayerStats", false, PlayerStats::SaveData{.wins = 1, .winStreak = 1});
    Begin();
    EXPECT_NE(Next(), loss);
}

TEST_F(LossOffer, EndsWhenItWasBought) {
    Lose();
    SaveController::Instance()->Save("DateLossOfferShown", false, DateTime());
    ComeOn(1);
    Frames(1);
    EXPECT_FALSE(IsButtonShown());
}

TEST_F(LossOffer, NeedsNoRestWhenItEndedUnseen) {
    Lose();
    ComeOn(30);
    EnterMenu();
    EXPECT_FALSE(IsButtonShown());
    Lose();
    EXPECT_TRUE(IsButtonShown());
}

}  // namespace
