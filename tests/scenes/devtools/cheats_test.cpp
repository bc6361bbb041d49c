#include "devtools/cheats_panel.h"
#include "devtools/debug_controller.h"
#include "engine/ui/controls.h"
#include "engine/ui/input_field.h"
#include "player/arenas/arena_data.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "player/catalogue/so_holder.h"
#include "player/purse/currency_controller.h"
#include "player/utilities/utilities_controller.h"
#include "tests/scenes/devtools/developer_game.h"
#include "ui/panel_controller.h"

namespace {

class Cheats : public DeveloperGame {
protected:
    ~Cheats() override { DebugController::isSpeedUp = false; }
    DebugController& Cheat() { return *keys->cheats; }
    static std::pair<int, int> Booked() {
        return {GameController::Instance()->GetWins(), GameController::Instance()->GetLoses()};
    }
};

TEST_F(Cheats, OpenWithAKey) {
    auto panel = PanelController::Instance()->GetPanel<CheatsPanel>();
    EXPECT_FALSE(panel->isOpen);
    Press('C');
    EXPECT_TRUE(panel->isOpen);
    KeepShot("cheats");
    Cheat().CloseCheatsPanel();
    EXPECT_FALSE(panel->isOpen);
}

TEST_F(Cheats, KeysRestWhileAFieldIsWrittenInto) {
    Press('C');
    Cheat().arenaIndexInput->Focus();
    Press('8');
    Press('S');
    EXPECT_TRUE(Cheat().arenaIndexInput->Object()->IsActiveInHierarchy());
    EXPECT_FALSE(DebugController::isSpeedUp);
    InputField::LetGo();
    Press('8');
    EXPECT_FALSE(Cheat().arenaIndexInput->Object()->IsActiveInHierarchy());
}

TEST_F(Cheats, SpeedTheGameUpUntilItIsClosed) {
    Cheat().ToggleSpeedUp();
    EXPECT_EQ(Time::Scale(), 7);
    BeginAnew();
    EXPECT_EQ(Time::Scale(), 7);
    Cheat().OpenCheatsPanel();
    EXPECT_TRUE(Cheat().speedUpCheckbox->IsOn());
    Cheat().ToggleSpeedUp();
    EXPECT_EQ(Time::Scale(), 1);
    EXPECT_FALSE(Cheat().speedUpCheckbox->IsOn());
}

TEST_F(Cheats, UnlockEverythingForGood) {
    Cheat().UnlockEverything();
    BeginAnew();
    for (const auto& card : CardController::Instance()->GetUnitsCardsData()) EXPECT_TRUE(card->isUnlocked);
    auto utilities = UtilitiesController::Instance();
    EXPECT_TRUE(utilities->UtilitiesAvailable());
    EXPECT_FALSE(utilities->helperItemsSaveData.empty());
    for (const auto& item : utilities->helperItemsSaveData) EXPECT_TRUE(item.unlocked && item.level >= 1);
    for (const auto& wheel : utilities->wheelsSaveData) EXPECT_TRUE(wheel.unlocked && wheel.level >= 1);
    for (CurrencyType type : {CurrencyType::Coin, CurrencyType::Wood})
        EXPECT_EQ(CurrencyController::Instance()->GetAmount(type), DebugController::plenty);
}

TEST_F(Cheats, LeadToAnyArena) {
    Cheat().SaveMaxTrophiesForCurrentArena();
    BeginAnew();
    EXPECT_EQ(ArenaProgressionController::Instance()->GetCurrentArenaIndex(), 1);
    for (auto [written, arena] : {std::pair{"3", 2}, {"", 2}, {"x", 2}, {"-4", 0}, {"99", 24}}) {
        Cheat().arenaIndexInput->SetText(written);
        Cheat().SaveCheatsData();
        BeginAnew();
        auto progress = ArenaProgressionController::Instance();
        EXPECT_EQ(progress->GetCurrentArenaIndex(), arena) << written;
        EXPECT_EQ(progress->GetCurrentTrophies(), SOHolder::Instance()->GetArenaData(arena).trophiesRequired);
    }
}

TEST_F(Cheats, BookBattles) {
    struct Case {
        const char *games, *percent;
        int played, won;
    };
    for (const Case& c : {Case{"", "", 1, 0}, {"5", "250", 5, 5}, {"3", "-3", 3, 0}, {"abc", "100", 0, 0}}) {
        const auto [wins, losses] = Booked();
        Cheat().numberOfGames->SetText(c.games);
        Cheat().winPercentageInput->SetText(c.percent);
        Cheat().SkipGames();
        BeginAnew();
        EXPECT_EQ(Booked(), std::pair(wins + c.won, losses + c.played - c.won)) << c.games;
    }
}

}  // namespace
