#include "field/battle/hud/main_ingame_panel.h"

#include "core/game_settings.h"
#include "engine/base/format.h"
#include "engine/ui/label.h"
#include "field/battle/hud/ingame_castle_health_handler.h"
#include "field/battle/hud/ingame_profile_info.h"
#include "field/battle/hud/unit_grid.h"
#include "field/battle/roster/units_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "player/career/profile_info_controller.h"
#include "player/catalogue/units_holder.h"
#include "player/lessons/tutorial_controller.h"

void MainIngamePanel::Init() {
    Panel::Init();
    unitGridAB = Ravelok::DeckConfig::GetConfig()->deckSize > 4;
}

void MainIngamePanel::SetProfileData(const ProfileIconData& pid, const std::string& opponentName,
                                     int opponentTrophies) {
    playerProfileInfo->SetData(ProfileInfoController::Instance()->GetEquippedIconData(),
                               GameController::Instance()->playerName,
                               ArenaProgressionController::Instance()->GetCurrentTrophies());
    opponentProfileInfo->SetData(pid, opponentName, opponentTrophies);
    playerCastleHealthHandler->SetColors(PlayingSide::Player);
    opponentCastleHealthHandler->SetColors(PlayingSide::Enemy);
}

void MainIngamePanel::SetUnitsData() {
    playerUnitsGridHandler->Object()->SetActive(!unitGridAB);
    opponentUnitsGridHandler->Object()->SetActive(!unitGridAB);
    if (opponentUnitsGridHandlerAB) opponentUnitsGridHandlerAB->Object()->SetActive(unitGridAB);
    unitGridToggled = unitGridAB;

    auto player = CardController::Instance()->GetEquippedCards();
    auto opponent = UnitsController::Instance()->determinedOpponentUnits;
    if (TutorialController::Instance()->IsStaged(StagedBattle::Aiming)) {
        // The very first battle is one soldier against one.
        std::string first = UnitsHolder::Instance()->GetUnitDataByIndex(0)->cardID;
        player = opponent = {std::make_shared<CardData>(first, 0)};
    }
    if (!unitGridAB) playerUnitsGridHandler->SetDataAndStartAnimation(player);
    (unitGridAB ? opponentUnitsGridHandlerAB : opponentUnitsGridHandler)->SetDataAndStartAnimation(opponent);
}

void MainIngamePanel::OnCastleDamaged(PlayingSide side, float healthFactor) {
    (side == PlayingSide::Player ? playerCastleHealthHandler : opponentCastleHealthHandler)->TakeDamage(healthFactor);
}

void MainIngamePanel::OnUnitKOed(PlayingSide side, const std::string& unitId) {
    if (side == PlayingSide::Enemy)
        (unitGridAB ? opponentUnitsGridHandlerAB : opponentUnitsGridHandler)->SetUnitKOed(unitId);
    else if (!unitGridAB)
        playerUnitsGridHandler->SetUnitKOed(unitId);
}

void MainIngamePanel::ToggleRounds(bool toggle) { roundsHolder->SetActive(toggle); }

void MainIngamePanel::UpdateRounds(int currentRound, int maxRounds) {
    roundsField->SetText(Format("{0}/{1}", std::min(currentRound, maxRounds), maxRounds));
}

void MainIngamePanel::ToggleUnitGridAB(bool toggle) {
    if (!unitGridAB || toggle == unitGridToggled) return;
    unitGridToggled = toggle;
    opponentUnitsGridHandlerAB->Object()->SetActive(toggle);
}
