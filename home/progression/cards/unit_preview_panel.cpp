#include "home/progression/cards/unit_preview_panel.h"

#include "core/localization/localization.h"
#include "engine/draw/camera.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "home/progression/cards/unit_preview_stage.h"
#include "player/catalogue/units_holder.h"
#include "ui/panel_controller.h"
#include "ui/video_controller.h"

void UnitPreviewPanel::Preview(const std::string& unitId) {
    auto panels = PanelController::Instance();
    auto panel = panels->GetPanel<UnitPreviewPanel>();
    if (!panel) return;
    panels->OpenSinglePanel(panel);
    panel->SetData(unitId);
}

void UnitPreviewPanel::SetData(const std::string& unitId) {
    const auto unit = UnitsHolder::Instance()->GetUnitDataById(unitId);
    if (!unit) return;
    if (!Stage()) return;
    unitNameField->SetText(Quillon::Distribution::Localization::GetTranslation(unit->unitName_LOC));
    picture->SetSprite(Sprite::Of(stage->camera->target));
    stage->Play(unit);
    if (VideoController::Instance) VideoController::Instance->PlayNetworkVideo(unitId);
}

Ref<UnitPreviewStage> UnitPreviewPanel::Stage() {
    if (!stage && makeStage) stage = makeStage();
    return stage;
}

void UnitPreviewPanel::RestStage() {
    if (stage) stage->Stop();
}

void UnitPreviewPanel::Close(float animTime, bool animateFade) {
    RestStage();
    if (VideoController::Instance) VideoController::Instance->StopVideo();
    Panel::Close(animTime, animateFade);
}

void UnitPreviewPanel::ForceClose() { PanelController::Instance()->CloseSinglePanel(this); }
