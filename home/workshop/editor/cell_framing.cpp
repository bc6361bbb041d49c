#include "home/workshop/editor/cell_framing.h"

#include "field/battlefield/camera_controller.h"
#include "field/castle/castle_maker.h"
#include "home/workshop/editor/castle_building_controller.h"

void CellFraming::Frame(Vec2 cell, const Ref<UiRect>& screenArea) {
    auto camera = CameraController::Instance();
    auto editor = CastleBuildingController::Instance();
    if (!camera || !editor || !screenArea) return;
    const auto& castle = editor->castleMaker;
    const Vec3 place = castle->holder->transform.ToWorld({castle->GridToLocalX(cell.x), cell.y, 0});
    camera->FrameWorldBoundsInRect(screenArea, {place.x - 4, place.x + 1}, {place.y - 4, place.y + 4});
}
