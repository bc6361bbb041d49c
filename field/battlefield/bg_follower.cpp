#include "field/battlefield/bg_follower.h"

#include "field/battlefield/camera_controller.h"

void BGFollower::OnStarted() {
    if (auto main = Camera::Main()) camera = main->Object();
}

void BGFollower::OnLateFrame() {
    auto controller = CameraController::Instance();
    if (!camera || (controller && controller->fuulScreenCam)) return;
    Vec3 place = Place().Position();
    Place().SetPosition({camera->transform.Position().x * offset, place.y, place.z});
}
