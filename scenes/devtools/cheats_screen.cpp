#include "scenes/devtools/cheats_screen.h"

#include "devtools/cheats_panel.h"
#include "devtools/debug_controller.h"
#include "devtools/testing_grounds/testing_grounds_panel.h"
#include "scenes/kit/ui.h"

namespace {

// A column of rows that scrolls: words, what is written for them, and a button that does it.
class Rows {
public:
    Rows(Ui window, float side, Ref<DebugController> cheats)
        : column(window.List({width, 800}).Hang(side, 1).At(side == 0 ? 60 : -60, -150)->content->Object()),
          cheats(cheats) {}

    void Button(const char* words, void (DebugController::*cheat)(), Look look = Look::Secondary) {
        Next().Button(words, look).Fill().OnClick(cheats, cheat);
    }
    void Gift(const char* words, void (DebugController::*gift)(int), int amount) {
        auto give = Next().Button(words, Look::Secondary).Fill();
        give->onClick.Add(cheats, [cheats = cheats, gift, amount] { (*cheats.*gift)(amount); });
    }
    // Gives the row, for its fields.
    Ui Action(const char* words, void (DebugController::*cheat)()) {
        auto row = Next();
        row.Button(words, Look::Secondary).Hang(1, 0.5f).Size(250, 96).OnClick(cheats, cheat);
        return row;
    }
    Made<UiRect> Next() { return column.Box("Row").Size(780, 96); }

private:
    static constexpr float width = 820;

    Ui column;
    Ref<DebugController> cheats;
};

Ref<InputField> AddField(Ui row, const char* hint, float x, float width) {
    return row.Input(hint).Hang(0, 0.5f).At(x, 0).Size(width, 96);
}

void AddGifts(Rows rows) {
    rows.Gift("+10,000 coins", &DebugController::AddMoney, 10'000);
    rows.Gift("+10,000 wood", &DebugController::AddWood, 10'000);
    rows.Button("5 million of both", &DebugController::GiveMaxResources);
    rows.Button("All units", &DebugController::UnlockAllUnits);
    rows.Button("All wheels", &DebugController::UnlockAllWheels);
    rows.Button("All helper items", &DebugController::UnlockAllHelpers);
    rows.Button("Everything, and quit", &DebugController::UnlockEverything, Look::Danger);
}

void AddProgress(Rows& rows, Ref<DebugController> cheats) {
    auto speed = rows.Next();
    speed.Text("Seven times as fast", 46).Fill(0, 0, 200, 0);
    cheats->speedUpCheckbox = speed.Switch().Hang(1, 0.5f).At(-30, 0);
    cheats->speedUpCheckbox->onChanged.Add(cheats, [cheats](bool) { cheats->ToggleSpeedUp(); });
    rows.Button("Next arena", &DebugController::SaveMaxTrophiesForCurrentArena);
    rows.Button("Show the next rank", &DebugController::ShowNextRank);
    cheats->arenaIndexInput = AddField(rows.Action("Go", &DebugController::SaveCheatsData), "Arena", 0, 510);
    auto battles = rows.Action("Book", &DebugController::SkipGames);
    cheats->numberOfGames = AddField(battles, "Battles", 0, 250);
    cheats->winPercentageInput = AddField(battles, "% won", 260, 250);
    auto film = rows.Action("Film", &DebugController::FilmOnMap);
    cheats->filmArenaInput = AddField(film, "Arena", 0, 250);
    cheats->filmMapInput = AddField(film, "Map 1-4", 260, 250);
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
    auto window = sheet.Panel("Window").Size(1760, 990);
    window.Title("Cheats");
    AddGifts({window, 0, cheats});
    Rows progress{window, 1, cheats};
    AddProgress(progress, cheats);
    progress.Next().Button("Testing grounds", Look::Primary).Fill().OnClick(testingGrounds, &TestingGroundsPanel::Open);
    window.IconButton("close", Look::Danger)
        .Hang(1, 1)
        .At(26, 26)
        .Size(104, 104)
        .OnClick(cheats, &DebugController::CloseCheatsPanel);
    return cheats;
}
