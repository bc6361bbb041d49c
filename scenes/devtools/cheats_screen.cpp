#include "scenes/devtools/cheats_screen.h"

#include "devtools/cheats_panel.h"
#include "devtools/debug_controller.h"
#include "devtools/offer_cheats.h"
#include "devtools/preview_filmer.h"
#include "devtools/quest_debug_controller.h"
#include "devtools/retention_cheats.h"
#include "devtools/testing_grounds/testing_grounds_panel.h"
#include "devtools/trophy_simulation_runner.h"
#include "scenes/kit/ui.h"
#include "scenes/store/purchase_overlay.h"

namespace {

// A column of rows that scrolls: words, what is written for them, and a button that does it.
class Rows {
public:
    Rows(Ui window, float side, Ref<DebugController> cheats)
        : column(window.List({width, height}).Hang(side, 1).At(side == 0 ? 60 : -60, -150)->content->Object()),
          cheats(cheats) {}

    void Button(const char* words, void (DebugController::*cheat)(), Look look = Look::Secondary) {
        Next().Button(words, look).Fill().OnClick(cheats, cheat);
    }
    template <class Owner>
    void Button(const char* words, Ref<Owner> owner, void (Owner::*cheat)()) {
        Next().Button(words, Look::Secondary).Fill().OnClick(owner, cheat);
    }
    void Gift(const char* words, void (DebugController::*gift)(int), int amount) {
        auto give = Next().Button(words, Look::Secondary).Fill();
        give->onClick.Add(cheats, [cheats = cheats, gift, amount] { (*cheats.*gift)(amount); });
    }
    // Gives the row, for its fields.
    template <class Owner>
    Ui Action(const char* words, Ref<Owner> owner, void (Owner::*cheat)()) {
        auto row = Next();
        row.Button(words, Look::Secondary).Hang(1, 0.5f).Size(250, 96).OnClick(owner, cheat);
        return row;
    }
    Ui Action(const char* words, void (DebugController::*cheat)()) { return Action(words, cheats, cheat); }
    Made<UiRect> Next() { return column.Box("Row").Size(780, 96); }

private:
    static constexpr float width = 820, height = 740;  // the last row is cut: there are more

    Ui column;
    Ref<DebugController> cheats;
};

Ref<InputField> AddField(Ui row, const char* hint, float x, float width) {
    return row.Input(hint).Hang(0, 0.5f).At(x, 0).Size(width, 96);
}

// Whatever can be bought, without paying.
void AddProducts(Rows& rows, Ref<DebugController> cheats) {
    auto product = rows.Action("Hand over", &DebugController::HandOverProduct);
    cheats->productInput = AddField(product, "Product, as ravelok.first", 0, 510);
}

void AddOffers(Rows& rows) {
    auto cheats = SceneObject::Create("Offer cheats")->Add<OfferCheats>();
    rows.Button("Next event", cheats, &OfferCheats::StartNextEvent);
    cheats->eventDays = AddField(rows.Action("Pass", cheats, &OfferCheats::PassEventDays), "Days, for events", 0, 510);
    rows.Button("Begin events anew", cheats, &OfferCheats::ForgetEvents);
    rows.Button("Events, into the log", cheats, &OfferCheats::WriteEventsDown);
    rows.Button("Open the chain", cheats, &OfferCheats::OpenChain);
    rows.Button("Claim its next step", cheats, &OfferCheats::ClaimStep);
    rows.Button("Claim it without its chests", cheats, &OfferCheats::ClaimStepAtOnce);
    rows.Button("Claim until one costs money", cheats, &OfferCheats::ClaimUntilPaidStep);
    rows.Button("Claim until a milestone", cheats, &OfferCheats::ClaimUntilMilestone);
    rows.Button("+100 tokens", cheats, &OfferCheats::AddTokens);
    rows.Button("Repeat the chain", cheats, &OfferCheats::RepeatChain);
    rows.Button("Build its window anew", cheats, &OfferCheats::RebuildChain);
    rows.Button("Show an offer", cheats, &OfferCheats::ShowOffer);
    rows.Button("Close all offers", cheats, &OfferCheats::CloseOffers);
    rows.Button("Fill the piggy bank", cheats, &OfferCheats::FillBank);
    rows.Button("Buy the piggy bank", cheats, &OfferCheats::BuyBank);
    rows.Button("Win for the piggy bank", cheats, &OfferCheats::WinForBank);
    rows.Button("Swing the piggy bank", cheats, &OfferCheats::SwingBank);
    rows.Button("Hold the piggy bank still", cheats, &OfferCheats::HoldBank);
    cheats->bankTier = AddField(rows.Action("Set", cheats, &OfferCheats::SetBankTier), "Piggy bank no.", 0, 510);
    rows.Button("Empty the piggy bank", cheats, &OfferCheats::EmptyBank);
}

void AddGifts(Rows rows, Ref<DebugController> cheats) {
    rows.Gift("+10,000 coins", &DebugController::AddMoney, 10'000);
    rows.Gift("+10,000 wood", &DebugController::AddWood, 10'000);
    rows.Button("5 million of both", &DebugController::GiveMaxResources);
    rows.Button("All units", &DebugController::UnlockAllUnits);
    rows.Button("All wheels", &DebugController::UnlockAllWheels);
    rows.Button("All helper items", &DebugController::UnlockAllHelpers);
    rows.Button("Everything, and quit", &DebugController::UnlockEverything, Look::Danger);
    AddProducts(rows, cheats);
    AddOffers(rows);
}

void AddQuests(Rows& rows) {
    auto quests = SceneObject::Create("Quest debug controller")->Add<QuestDebugController>();
    rows.Button("10 more for every quest", quests, &QuestDebugController::AddProgressForAllEntries);
    rows.Button("Change the first quest of today", quests, &QuestDebugController::ChangeFirstDailyQuest);
}

void AddRetention(Rows& rows) {
    auto cheats = SceneObject::Create("Retention cheats")->Add<RetentionCheats>();
    cheats->weekPoints = AddField(rows.Action("Set", cheats, &RetentionCheats::SetWeekPoints), "Week's points", 0, 510);
    rows.Button("End the week", cheats, &RetentionCheats::EndWeek);
    rows.Button("Write down the rivals' names", cheats, &RetentionCheats::WriteRivalsNames);
    rows.Button("Next day of the calendar", cheats, &RetentionCheats::NextDayOfStreak);
    auto forge = rows.Action("Store", cheats, &RetentionCheats::StoreForgeExp);
    cheats->forgeExp = AddField(forge, "Forge experience", 0, 510);
    auto row = rows.Action("Show", cheats, &RetentionCheats::ShowForgeRow);
    cheats->forgeRowDone = AddField(row, "Forge has", 0, 250);
    cheats->forgeRowStored = AddField(row, "gets", 260, 250);
    auto lesson = rows.Action("Teach", cheats, &RetentionCheats::BeginItemLesson);
    cheats->itemLesson = AddField(lesson, "Lesson on items 1-3", 0, 510);
    auto filmer = SceneObject::Create("Preview filmer")->Add<PreviewFilmer>();
    rows.Next().Button("Film what units can do", Look::Secondary).Fill()->onClick.Add(filmer, [filmer] {
        filmer->FilmAll();
    });
    auto trophies = SceneObject::Create("Trophy simulation")->Add<TrophySimulationRunner>();
    rows.Button("Trophies of all arenas, into the log", trophies, &TrophySimulationRunner::RunTrophySimulation);
}

void AddProgress(Rows& rows, Ref<DebugController> cheats) {
    auto speed = rows.Next();
    speed.Text("Seven times as fast", 46).Fill(0, 0, 200, 0);
    cheats->speedUpCheckbox = speed.Switch().Hang(1, 0.5f).At(-30, 0);
    cheats->speedUpCheckbox->onChanged.Add(cheats, [cheats](bool) { cheats->ToggleSpeedUp(); });
    rows.Button("End the lessons", &DebugController::EndLessons);
    rows.Button("Next arena", &DebugController::SaveMaxTrophiesForCurrentArena);
    rows.Button("Show the next rank", &DebugController::ShowNextRank);
    rows.Button("Show a victory", &DebugController::ShowVictory);
    rows.Button("Show a defeat", &DebugController::ShowDefeat);
    cheats->arenaIndexInput = AddField(rows.Action("Go", &DebugController::SaveCheatsData), "Arena", 0, 510);
    auto battles = rows.Action("Book", &DebugController::SkipGames);
    cheats->numberOfGames = AddField(battles, "Battles", 0, 250);
    cheats->winPercentageInput = AddField(battles, "% won", 260, 250);
    rows.Button("Write battles down, or not", &DebugController::ToggleBattleNotes);
    rows.Button("Copy what was written", &DebugController::CopyBattleNotes);
    rows.Button("Forget what was written", &DebugController::ForgetBattleNotes);
    auto film = rows.Action("Film", &DebugController::FilmOnMap);
    cheats->filmArenaInput = AddField(film, "Arena", 0, 250);
    cheats->filmMapInput = AddField(film, "Map 1-4", 260, 250);
    cheats->backdropInput = AddField(rows.Action("Paint", &DebugController::ShowBackdrop), "Backdrop of arena", 0, 510);
    cheats->soundInput = AddField(rows.Action("Play", &DebugController::PlaySound), "Sound no.", 0, 510);
    auto present = rows.Action("Open", &DebugController::TakeHostPresent);
    cheats->hostPresentInput = AddField(present, "Host's present 1-5", 0, 510);
}

}  // namespace

Ref<DebugController> AddCheats(Ref<SceneObject> canvas, Ref<TestingGroundsPanel> testingGrounds) {
    auto sheet = Ui(canvas).Box("Cheats").Fill();
    sheet.Add<CheatsPanel>();
    sheet.Add<CanvasGroup>();
    auto cheats = SceneObject::Create("Debug controller")->Add<DebugController>();
    auto window = sheet.Panel("Window").Size(1760, 946);
    window.Title("Cheats");
    AddGifts({window, 0, cheats}, cheats);
    AddPurchaseOverlay();
    Rows progress{window, 1, cheats};
    AddProgress(progress, cheats);
    AddQuests(progress);
    AddRetention(progress);
    progress.Next().Button("Testing grounds", Look::Primary).Fill().OnClick(testingGrounds, &TestingGroundsPanel::Open);
    window.IconButton("close", Look::Danger)
        .Hang(1, 1)
        .At(26, 26)
        .Size(104, 104)
        .OnClick(cheats, &DebugController::CloseCheatsPanel);
    return cheats;
}
