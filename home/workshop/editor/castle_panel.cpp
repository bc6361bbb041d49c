#include "home/workshop/editor/castle_panel.h"

#include "engine/draw/camera.h"
#include "engine/math/numbers.h"
#include "engine/ui/ui_particles.h"
#include "field/battlefield/camera_controller.h"
#include "home/retention/forge/forge_exp_particle_panel.h"
#include "home/shell/top_bar_panel.h"
#include "home/store/iap/resources_pack_store_controller.h"
#include "home/store/offers/iap_offers_controller.h"
#include "home/workshop/editor/building_part_info_panel.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "home/workshop/works/engineer_info_panel.h"
#include "home/workshop/works/engineers_controller.h"
#include "home/workshop/works/timed_building_in_progress_panel.h"
#include "home/workshop/works/timed_castle_building_controller.h"
#include "home/workshop/works/ui_engineers_handler.h"
#include "player/arenas/arena_progression_controller.h"
#include "ui/panel_controller.h"
#include "ui/pop_up.h"

namespace {

Ref<CastlePanel> instance;

}  // namespace

Ref<CastlePanel> CastlePanel::Instance() { return instance; }

void CastlePanel::Init() {
    wasShownAlready = false;
    Panel::Init();
    instance = this;
    if (engineersHandler) engineersHandler->Init();
}

void CastlePanel::Open(float animTime, bool animateFade) {
    const bool isOffered = ShouldShowPopUpDetermine();
    if (IAPOffersController) IAPOffersController->PopulateResourcesPackCardsInPopUp();
    if (popUpResources) popUpResources->Close();
    if (popUpOutOfResources) popUpOutOfResources->SetActive(isOffered);
    Panel::Open(animTime, animateFade);
    if (auto camera = CameraController::Instance()) camera->ToggleMenuUnitCamera(false);

    auto jobs = TimedCastleBuildingController::Instance();
    if (!jobs || !jobs->abActive) {
        if (engineersHandler) engineersHandler->HideEngineers();
        return;
    }
    if (auto engineers = EngineersController::Instance()) {
        engineers->CanUnlockEngineer(CurrentArena());
        engineers->SpawnEngineers();
    }
    UpdateEngineersData();
    if (engineersHandler) {
        jobs->OnProgressMade.Remove(engineersHandler.Get(), &UIEngineersHandler::UpdateEngineersData);
        jobs->OnProgressMade.Add(engineersHandler, &UIEngineersHandler::UpdateEngineersData);
    }
}

void CastlePanel::Close(float animTime, bool animateFade) {
    Panel::Close(animTime, animateFade);
    auto jobs = TimedCastleBuildingController::Instance();
    if (jobs && engineersHandler)
        jobs->OnProgressMade.Remove(engineersHandler.Get(), &UIEngineersHandler::UpdateEngineersData);
}

void CastlePanel::ForceClose() {
    auto panels = PanelController::Instance();
    if (auto card = panels->GetPanel<TimedBuildingInProgressPanel>()) card->Close();
    if (auto card = panels->GetPanel<BuildingPartInfoPanel>()) card->Close();
    if (auto card = panels->GetPanel<EngineerInfoPanel>()) card->Close();
    Close();
}

// When there is nothing left to buy anything with.

bool CastlePanel::ShouldShowPopUpDetermine() const {
    auto pack = ResourcesPack_StoreController::Instance();
    auto editor = CastleBuildingController::Instance();
    if (!pack || !pack->isAvailableToBuy || !editor || editor->CanBuyNewBuildingChunk()) return false;
    return CurrentArena() > 0 && !editor->CheckIfCanBuyUpgrade() && !showingTutorial;
}

void CastlePanel::ShowPanelIfOutOfResources() {
    if (IsActiveAndEnabled()) Start(OfferResources());
}

Routine CastlePanel::OfferResources() {
    co_await Seconds(1);
    if (!ShouldShowPopUpDetermine()) co_return;
    if (popUpOutOfResources) popUpOutOfResources->SetActive(true);
    if (!std::exchange(wasShownAlready, true) && popUpResources) popUpResources->Open();
}

void CastlePanel::OpenOffer() {
    if (popUpResources) popUpResources->Open();
}

void CastlePanel::ClosePopUpOutOfResources() {
    if (popUpOutOfResources) popUpOutOfResources->SetActive(false);
}

void CastlePanel::SetPositionAndPlay(Vec3 position) {
    auto camera = Camera::Main();
    auto panels = PanelController::Instance();
    if (!camera) return;
    const Vec2 place = camera->WorldToScreen(position.XY());
    if (auto flights = panels->GetPanel<ForgeExpParticlePanel>()) flights->PlayExpParticles(place, 1);
    auto bar = panels->GetPanel<TopBarPanel>();
    auto purse = bar ? bar->GetCurrencyIconRect(CurrencyType::Wood) : nullptr;
    if (!purse || !spentWood || !spentWoodTarget) return;
    spentWoodTarget->Place().SetPosition(place);
    spentWood->Place().SetPosition(purse->Place().Position());
    spentWood->target = spentWoodTarget;
    spentWood->Play();
}

void CastlePanel::OnFrame() {
    if (!tabs) return;
    auto panels = PanelController::Instance();
    const auto isOpen = [](const auto& card) { return card && card->isOpen; };
    const bool isCovered =
        isOpen(panels->GetPanel<BuildingPartInfoPanel>()) || isOpen(panels->GetPanel<TimedBuildingInProgressPanel>());
    tabs->blocksInput = !isCovered;
    tabs->opacity = Clamp01(tabs->opacity + (isCovered ? -1 : 1) * Time::Delta() / FadeSeconds);
}

void CastlePanel::UpdateEngineersData() {
    if (engineersHandler) engineersHandler->UpdateEngineersData();
}
