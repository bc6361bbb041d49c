#include "home/progression/menu_panel.h"

#include <algorithm>

#include "core/game_settings.h"
#include "engine/motion/transform_tweens.h"
#include "engine/object/show.h"
#include "engine/ui/controls.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "field/battlefield/camera_controller.h"
#include "home/match/main_menu_controller.h"
#include "home/progression/arenas/menu_daily_win_rewards_tracker.h"
#include "home/progression/cards/deck_controller.h"
#include "home/progression/cards/notify_dot_with_upgrades_handler.h"
#include "home/progression/cards/units_panel.h"
#include "home/progression/training/trainers_panel.h"
#include "home/progression/utilities/utilities_panel.h"
#include "home/retention/leaderboard/global_leaderboard_panel.h"
#include "home/retention/profile/profile_info_panel.h"
#include "home/retention/quests/quest_controller.h"
#include "home/retention/quests/quests_panel.h"
#include "home/retention/streak/login_streak_controller.h"
#include "home/shell/day_watch.h"
#include "home/shell/settings_panel.h"
#include "home/store/iap/store_controller.h"
#include "home/store/offers/pop_up_controller.h"
#include "home/store/offers/rv_button.h"
#include "home/store/offers/starter_pack_controller.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "home/workshop/editor/castle_panel.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "player/career/profile_info_controller.h"
#include "player/purse/currency_controller.h"
#include "player/utilities/utilities_controller.h"
#include "ui/panel_controller.h"

namespace {

template <class Screen>
bool Exists() {
    return bool(PanelController::Instance()->GetPanel<Screen>());
}

}  // namespace

void MenuPanel::Init() {
    Panel::Init();
    Instance = this;
    // Cards of arenas that the player has reached long ago.
    if (auto cards = CardController::Instance())
        for (const auto& card : cards->GetAllUnlockableCards()) cards->CheckAndUnlockAllUnlockableCards(card);
    if (auto game = GameController::Instance())
        game->OnNameChange.Add(this, [this](const std::string&) { ShowPlayer(); });
    if (auto profile = ProfileInfoController::Instance())
        profile->OnProfileIconChanged.Add(this, &MenuPanel::ShowPlayer);
}

void MenuPanel::Open(float animTime, bool animateFade) {
    Panel::Open(animTime, animateFade);
    if (auto camera = CameraController::Instance()) camera->ToggleMenuUnitCamera(false);
    HandleArenaProgressionSetup();
    ShowWays();
    UpdateNotifyingDots();
    UpdateShopButtonNotify();
    ShowPlayer();
    UpdateProfileInfoNewUnlocksNotify();
    UpdateQuestsButtonNotify();
    Listen();
    if (auto days = MenuDailyWinRewardsTracker::Instance()) days->SetData();
    if (auto deck = DeckController::Instance()) deck->TeachSeating();
    if (auto streak = LoginStreakController::Instance()) streak->SetUIAndOpenPopUpIfNewDay();
    if (auto offers = PopUpController::Instance()) offers->OnMainMenuOpened();
}

void MenuPanel::Close(float animTime, bool animateFade) {
    StopListening();
    // Other screens show what the player owns, also if it is still flying.
    if (auto currencies = CurrencyController::Instance()) currencies->UpdateAllShownToActual();
    Panel::Close(animTime, animateFade);
}

// What the player can't do yet is not in the way.
void MenuPanel::ShowWays() {
    auto game = GameController::Instance();
    auto quests = QuestController::Instance();
    Show(unitsButton, Exists<UnitsPanel>());
    Show(questsButton, quests && Exists<QuestsPanel>() && game->GetWins() >= quests->GetQuestsUnlockCondition());
    auto streak = LoginStreakController::Instance();
    Show(streakButton, streak && streak->dailyLoginPopup && Ravelok::LoginStreakConfig::GetConfig()->dailyLogin);
    UpdateUtilitiesButton();
    InitStarterPackButton();
    // The others move up.
    if (questsButton) questsButton->Parent()->Get<LineLayout>()->LayOutSoon();
}

void MenuPanel::Listen() {
    if (std::exchange(isListening, true)) return;
    if (auto currencies = CurrencyController::Instance())
        currencies->onCurrencyChange.Add(this, &MenuPanel::UpdateNotifyingDots);
    if (auto cards = CardController::Instance())
        cards->onAnyCardDataChange.Add(this, &MenuPanel::UpdateUnitButtonNotify);
    QuestController::OnQuestCompleted.Add(this, &MenuPanel::UpdateQuestsButtonNotify);
    DayWatch::onDayBegun.Add(this, &MenuPanel::UpdateDailyDots);
}

void MenuPanel::StopListening() {
    if (!std::exchange(isListening, false)) return;
    if (auto currencies = CurrencyController::Instance())
        currencies->onCurrencyChange.Remove(this, &MenuPanel::UpdateNotifyingDots);
    if (auto cards = CardController::Instance())
        cards->onAnyCardDataChange.Remove(this, &MenuPanel::UpdateUnitButtonNotify);
    QuestController::OnQuestCompleted.Remove(this, &MenuPanel::UpdateQuestsButtonNotify);
    DayWatch::onDayBegun.Remove(this, &MenuPanel::UpdateDailyDots);
}

void MenuPanel::InitStarterPackButton() {
    auto pack = StarterPackController::Instance;
    Show(starterPackButton, pack && pack->IsOffered());
    Show(starterPackTip, pack && pack->HasUnseenNews());
}

void MenuPanel::UpdateNotifyingDots() {
    auto utilities = UtilitiesController::Instance();
    if (utilitiesDot)
        utilitiesDot->SetData(utilities && utilities->utilitiesAvailable ? utilities->GetNumberOfUpgradesAvailable()
                                                                         : 0);
    UpdateUnitButtonNotify();
}

void MenuPanel::UpdateUnitButtonNotify() {
    auto cards = CardController::Instance();
    if (unitsDot) unitsDot->SetData(cards ? cards->GetNumberOfUpgradesAvailable() : 0);
}

void MenuPanel::UpdateUtilitiesButton() {
    auto utilities = UtilitiesController::Instance();
    const bool isOpen = utilities && utilities->utilitiesAvailable;
    Show(utilitiesButton, Exists<UtilitiesPanel>());
    Show(utilitiesLock, !isOpen);
    if (utilitiesButton) {
        utilitiesButton->Get<Button>()->isInteractable = isOpen;
        utilitiesButton->Parent()->Get<LineLayout>()->LayOutSoon();
    }
    UpdateNotifyingDots();
}

void MenuPanel::UpdateQuestsButtonNotify() {
    auto quests = QuestController::Instance();
    if (!questsDot || !quests) return;
    const QuestExtraData& seen = quests->GetQuestExtraData();
    if (int amount = quests->GetUnclaimedCompletedQuestAmount())
        questsDot->SetData(amount);
    else
        questsDot->ShowSeenDot(!seen.dailiesSeen || !seen.weekliesSeen);
}

void MenuPanel::UpdateDailyDots() {
    UpdateQuestsButtonNotify();
    UpdateShopButtonNotify();
}

void MenuPanel::UpdateShopButtonNotify() {
    auto store = Tessaro::Internal::IAP::StoreController::Instance();
    auto hasGift = [&] {
        return std::ranges::any_of(store->rvButtons, [](auto& button) { return button->IsDailyRewardAvailable(); });
    };
    if (shopDot) shopDot->ShowSeenDot(store && CurrentArena() > 0 && !store->WasShopOpenedToday() && hasGift());
}

void MenuPanel::UpdateProfileInfoNewUnlocksNotify() {
    if (profileDot) profileDot->SetData(int(ProfileInfoController::Instance()->GetNewlyUnlockedIcons().size()));
}

void MenuPanel::ShowPlayer() {
    if (profileIcon) profileIcon->SetData(ProfileInfoController::Instance()->GetEquippedIconData());
    if (nameField) nameField->SetText(GameController::Instance()->GetPlayerName());
}

void MenuPanel::OnSettingsButtonClicked() { PanelController::Instance()->OpenSinglePanel<SettingsPanel>(); }

void MenuPanel::OnCastleButtonClicked() {
    PanelController::Instance()->SetActivePanels({typeid(CastlePanel)});
    MainMenuController::Instance()->OpenCastleBuilder();
}

void MenuPanel::OnUnitsButtonClicked() {
    std::vector<std::type_index> screens{typeid(UnitsPanel)};
    if (Ravelok::UnitProgression::GetConfig()->timedUpgrading) screens.push_back(typeid(TrainersPanel));
    PanelController::Instance()->SetActivePanels(screens);
    MainMenuController::Instance()->OpenCastleInterior();
}

void MenuPanel::OnUtilitiesButtonClicked() {
    PanelController::Instance()->SetActivePanels({typeid(UtilitiesPanel)});
    if (auto castle = CastleBuildingController::Instance()) castle->MoveCameraToUtilities();
}

void MenuPanel::OnQuestsButtonClicked() { PanelController::Instance()->SetActivePanels({typeid(QuestsPanel)}); }
void MenuPanel::OnStreakButtonClicked() { LoginStreakController::Instance()->OpenFromMenu(); }
void MenuPanel::OnShopButtonClicked() { Tessaro::Internal::IAP::StoreController::Instance()->OpenShop(); }

void MenuPanel::OnStarterPackClick() {
    StarterPackController::Instance->MarkAsSeen();
    Show(starterPackTip, false);
}

void MenuPanel::OpenProfileInfo() { PanelController::Instance()->SetActivePanels({typeid(ProfileInfoPanel)}); }

void MenuPanel::OpenGlobalLeaderboard() {
    PanelController::Instance()->SetActivePanels({typeid(GlobalLeaderboardPanel)});
}

void MenuPanel::ToggleBattleButtonInteractable(bool toggle) {
    if (battleButton) battleButton->isInteractable = toggle;
}

void MenuPanel::PunchScaleBattleButton() {
    Ref<SceneObject> button = battleButton->Object();
    battleButtonPunch.Kill();
    button->transform.SetLocalScale(Vec3::One());
    battleButtonPunch = Tweens::PunchScale(button, Vec3::One() * 0.25f, 0.75f, 2, 1).Delayed(0.25f);
}
