#include "home/match/finding_match_panel.h"

#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "field/battle/hud/unit_grid.h"
#include "field/battle/roster/units_controller.h"
#include "home/shell/top_bar_panel.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/arenas/rank_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "player/career/profile_icon.h"
#include "player/career/profile_info_controller.h"
#include "ui/format_number.h"
#include "ui/panel_controller.h"

void FMPlayerInfoCard::SetData(const ProfileIconData& pid, const std::string& name, int trophies) {
    profileIcon->SetData(pid);
    usernameField->SetText(name);
    trophiesField->SetText(FormatNumber::Format(trophies));
    auto ranks = RankController::Instance();
    const auto& rank = ranks->GetRankDataByIndex(ranks->GetRankIndexBasedOnTrophies(trophies));
    rankImage->SetSprite(rank.rankIcon);
    rankNameField->SetText(rank.Title());
}

void FindingMatchPanel::Open(float animTime, bool animateFade) {
    Panel::Open(animTime, animateFade);
    SetData();
    ShowFound(false);
    opponentUnitsHandler->Reset();
}

void FindingMatchPanel::SetData() {
    playerInfoCard->SetData(ProfileInfoController::Instance()->GetEquippedIconData(),
                            GameController::Instance()->playerName,
                            ArenaProgressionController::Instance()->GetCurrentTrophies());
    playerUnitsHandler->SetDataAndStartAnimation(CardController::Instance()->GetEquippedCards());
}

void FindingMatchPanel::SetOpponentData(const ProfileIconData& pid, const std::string& name, int trophies) {
    ShowFound(true);
    opponentInfoCard->SetData(pid, name, trophies);
    opponentUnitsHandler->SetDataAndStartAnimation(UnitsController::Instance()->determinedOpponentUnits);
    if (auto topBar = PanelController::Find<TopBarPanel>()) topBar->Object()->SetActive(false);
}

// Once he is found there is no way back.
void FindingMatchPanel::ShowFound(bool found) {
    searchingCard->SetActive(!found);
    opponentInfoCard->Object()->SetActive(found);
    cancelButtonGO->SetActive(!found);
    matchStartInfoGO->SetActive(found);
}
