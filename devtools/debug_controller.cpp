#include "devtools/debug_controller.h"

#include <algorithm>

#include "core/sound_players/sound_controller.h"
#include "devtools/cheats_panel.h"
#include "devtools/debug_material_setter.h"
#include "devtools/written_number.h"
#include "engine/app/application.h"
#include "engine/math/random.h"
#include "engine/ui/controls.h"
#include "field/battlefield/map_controller.h"
#include "field/battlefield/parallax_background_controller.h"
#include "field/battlefield/unit_recording_override_controller.h"
#include "field/bots/arena_logs_manager.h"
#include "home/progression/arenas/rank_screen.h"
#include "home/progression/menu_panel.h"
#include "home/result/conclusion_controller.h"
#include "home/result/conclusion_panel.h"
#include "home/result/end_screen_controller.h"
#include "home/store/iap/mv_iap_controller.h"
#include "home/store/iap/store_purchase_behaviour.h"
#include "home/store/platform/minigame_platform_capabilities_panel.h"
#include "player/arenas/arena_data.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "player/catalogue/so_holder.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"
#include "player/utilities/utilities_controller.h"
#include "sdk/analytics/analytics.h"
#include "sdk/mv.h"
#include "ui/panel_controller.h"

using Ravelok::HumanLikeBots::ArenaLogsManager;
using Tessaro::Internal::IAP::StorePurchaseBehaviour;

namespace {

void Give(CurrencyType type, int amount) {
    CurrencyController::Instance()->ChangeAmount(type, amount, PlacementType::None);
}

// The way to them as well.
template <class Row>
void Unlock(std::vector<Row>& rows) {
    UtilitiesController::Instance()->MakeUtilitiesAvailable();
    if (auto menu = PanelController::Find<MenuPanel>()) menu->UpdateUtilitiesButton();
    for (Row& row : rows) {
        row.discovered = row.unlocked = true;
        row.level = std::max(row.level, 1);
    }
}

// Whoever asks for a later one gets the last.
int ExistingArena(int index) { return std::clamp(index, 0, int(SOHolder::Instance()->GetArenas().size()) - 1); }

}  // namespace

void DebugController::OpenCheatsPanel() {
    if (GameController::Instance()->gameSection != GameSection::mainMenu) return;
    speedUpCheckbox->SetQuietly(isSpeedUp);
    PanelController::Instance()->OpenSinglePanel<CheatsPanel>();
}

void DebugController::CloseCheatsPanel() { PanelController::Instance()->CloseSinglePanel<CheatsPanel>(); }

void DebugController::ToggleSpeedUp() {
    isSpeedUp = !isSpeedUp;
    speedUpCheckbox->SetQuietly(isSpeedUp);
    Time::SetScale(UsualPace::TimeScale());
}

// Gifts.

void DebugController::AddMoney(int amount) { Give(CurrencyType::Coin, amount); }
void DebugController::AddWood(int amount) { Give(CurrencyType::Wood, amount); }

void DebugController::GiveMaxResources() {
    for (CurrencyType type : {CurrencyType::Coin, CurrencyType::Wood})
        Give(type, plenty - CurrencyController::Instance()->GetAmount(type));
}

void DebugController::UnlockEverything() {
    UnlockAllWheels();
    UnlockAllHelpers();
    UnlockAllUnits();
    GiveMaxResources();
    Application::Quit();
}

void DebugController::UnlockAllWheels() {
    auto utilities = UtilitiesController::Instance();
    Unlock(utilities->wheelsSaveData);
    utilities->SaveWheelsData();
}

void DebugController::UnlockAllHelpers() {
    auto utilities = UtilitiesController::Instance();
    Unlock(utilities->helperItemsSaveData);
    utilities->SaveHelperItemsData();
}

void DebugController::UnlockAllUnits() {
    auto cards = CardController::Instance();
    for (const auto& card : cards->GetUnitsCardsData()) {
        card->UpdateUnlocked(true);
        cards->AddPieces(card->cardID, 1000);
    }
    cards->Save();
}

void DebugController::FilmOnMap() {
    const auto arena = WrittenNumber<int>(filmArenaInput), map = WrittenNumber<int>(filmMapInput);
    const bool isBattlefield = map && *map >= MapController::Hills && *map <= MapController::Curves;
    *UnitRecordingOverrideController::wanted =
        arena && isBattlefield ? std::optional(UROArena{ExistingArena(*arena - 1), *map}) : std::nullopt;
    GameController::Instance()->RestartScene();
}

void DebugController::ShowNextRank() {
    auto screen = SceneObject::Find<RankScreen>();
    const int trophies = ArenaProgressionController::Instance()->GetCurrentTrophies();
    const int rank = RankController::Instance()->GetRankIndexBasedOnTrophies(trophies);
    CloseCheatsPanel();
    screen->previousRank = rank;
    screen->currentRank = rank + 1;
    screen->ShowPreviousRank();
    screen->ShowCurrentRankData(trophies, RankController::Instance()->GetRankDataByIndex(rank).trophiesNeededToRankUp);
}

Ref<ConclusionPanel> DebugController::OpenResult() {
    constexpr int trophies = 30, coins = 1200, wood = 400;
    const auto panel = PanelController::Find<ConclusionPanel>();
    CloseCheatsPanel();
    ConclusionController::Instance()->gameConclusion.emplace(
        GameConclusionData::SaveData{CurrentArena(), true, trophies, coins, wood, false});
    panel->SetData(true, true);
    panel->Open(0.2f, true);
    return panel;
}

void DebugController::ShowVictory() { OpenResult()->debug_SetVisualsVictory(); }
void DebugController::ShowDefeat() { OpenResult()->debug_SetVisualsDefeat(); }

void DebugController::PlaySound() {
    if (const auto sound = WrittenNumber<int>(soundInput))
        SoundController::Instance()->PlaySoundEffect(SoundType(*sound));
}

void DebugController::ShowBackdrop() {
    const auto background = MapController::Instance()->currentArenaBackground;
    if (!background) return;
    auto setter = background->Get<DebugMaterialSetter>();
    if (!setter) setter = background->Object()->Add<DebugMaterialSetter>();
    setter->useSharedMaterial = false;
    setter->SetDebugArenaIndex(WrittenNumber<int>(backdropInput).value_or(1) - 1);
    if (!setter->ApplyFromSO(DebugMaterialSetter::ReadBackground(setter->DebugArenaIndex())))
        backdropInput->SetText("");
}

void DebugController::HandOverProduct() {
    const auto overlay = StorePurchaseBehaviour::Instance;
    const std::string& product = productInput->Text();
    if (!MVIAPController::Instance()->GetProduct(product)) return overlay->OnPurchaseFailure("unknown product");
    overlay->pendingPurchaseQueue.push_back(product);
    overlay->StartDequeueProcess();
    overlay->OnPurchaseCompleteFromStore();
}

Task<> DebugController::OpenHostPresent() {
    const auto& all = MinigamePlatformCapabilitiesPanel::All;
    const int number = WrittenNumber<int>(hostPresentInput).value_or(1);
    const auto& kind = all[size_t(std::clamp(number, 1, int(all.size()))) - 1];
    if (kind.hasCome) (Mistvale::MV::Platform().*kind.hasCome).Enter();
    Mistvale::Analytics::LogUtilities(kind.reportName, "点击");
    CloseCheatsPanel();
    auto window = co_await GameAsyncLoadController::Instance()->ShowUI(
        kind.panel, GameController::Instance()->MainMenuAsyncUIRoot());
    if (window) window->SetActive(true);
}

// Progress.

void DebugController::EnterArena(int index) {
    auto progress = ArenaProgressionController::Instance();
    index = ExistingArena(index);
    progress->UpdateCurrentTrophiesInArena(SOHolder::Instance()->GetArenaData(index).trophiesRequired);
    progress->UpdateCurrentArenaIndex(index);
}

void DebugController::SaveMaxTrophiesForCurrentArena() {
    EnterArena(CurrentArena() + 1);
    GameController::Instance()->RestartScene();
}

void DebugController::SaveCheatsData() {
    if (const auto arena = WrittenNumber<int>(arenaIndexInput)) {
        EnterArena(*arena - 1);
        ArenaProgressionController::Instance()->SaveActiveArenaProgressConclusionData({});
    }
    GameController::Instance()->RestartScene();
}

void DebugController::EndLessons() {
    TutorialController::Instance()->DisableTutorial();
    GameController::Instance()->RestartScene();
}

int DebugController::Games() const {
    const bool isBlank = !numberOfGames || numberOfGames->Text().empty();
    return isBlank ? 1 : WrittenNumber<int>(numberOfGames).value_or(0);
}

float DebugController::WinPercentage() const { return WrittenNumber<float>(winPercentageInput).value_or(0); }

void DebugController::SkipGames() {
    for (int games = Games(); games > 0; --games)
        EndScreenController::Instance()->TriggerEnd(Random::Range(0.f, 100.f) < WinPercentage());
    GameController::Instance()->RestartScene();
}

void DebugController::ToggleBattleNotes() {
    const bool isOn = !ArenaLogsManager::RecordingEnabled();
    ArenaLogsManager::SetRecordingEnabled(isOn);
    Mistvale::MV::Platform().ShowToast(isOn ? "Battles are written down." : "Battles are not written down.");
}

void DebugController::CopyBattleNotes() {
    Mistvale::MV::Platform().SetClipboardData(ArenaLogsManager::GetJsonData());
    Mistvale::MV::Platform().ShowToast("Copied.");
}

void DebugController::ForgetBattleNotes() { ArenaLogsManager::ClearAllData(); }
