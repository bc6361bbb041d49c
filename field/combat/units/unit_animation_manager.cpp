#include "field/combat/units/unit_animation_manager.h"

#include "engine/math/random.h"
#include "engine/motion/animator.h"
#include "engine/particles/particle_system.h"
#include "field/battlefield/camera_controller.h"
#include "field/combat/units/unit_arm_ik.h"

void UnitAnimationManager::Init() {
    if (isInited) return;
    isInited = true;
    StartIdle();
    if (unitArmIK) unitArmIK->EnableIK(true);
}

// The number goes first: the trigger makes the animator look at it.
void UnitAnimationManager::ChangeState(int state) {
    animator->Set("StateIndex", float(state));
    animator->Trigger("ChangeState");
}

void UnitAnimationManager::HoldGun(bool hold) {
    if (!unitArmIK) return;
    if (hold)
        unitArmIK->EnableIK(false);
    else
        unitArmIK->DisableIK();
}

void UnitAnimationManager::StartIdle() {
    ChangeState(Idle);
    HoldGun(true);
}

void UnitAnimationManager::OnSelect() {
    if (animator) animator->Trigger("OnSelect");
}

void UnitAnimationManager::OnShoot() {
    if (animator) animator->Trigger("Shoot");
}

void UnitAnimationManager::StartCheer() {
    constexpr int freeHands = 1;
    HoldGun(false);
    if (!animator) return;
    int variant = Random::ForTheEye().Range(0, 4);
    ChangeState(variant);
    if (variant != freeHands) HoldGun(true);
}

void UnitAnimationManager::StartMVPCheer() {
    HoldGun(false);
    ChangeState(MVPCheer);
}

void UnitAnimationManager::StartInAirAnimation() {
    ChangeState(InAir);
    HoldGun(true);
}

void UnitAnimationManager::DisableAnimator() {
    if (animator) animator->SetEnabled(false);
    HoldGun(false);
}

void UnitAnimationManager::StartTraining() {
    ChangeState(Training);
    if (jumpRope) jumpRope->SetActive(true);
    if (auto camera = CameraController::Instance()) camera->ToggleMenuUnitCameraSize(true);
    if (gun) gun->SetActive(false);
    for (auto& sweat : listOfSweatPS) sweat->Object()->SetActive(true);
    for (auto& sweat : listOfSweatPS) sweat->Play();
    HoldGun(false);
}

void UnitAnimationManager::StopTraining() {
    StartIdle();
    if (jumpRope) jumpRope->SetActive(false);
    if (auto camera = CameraController::Instance()) camera->ToggleMenuUnitCameraSize(false);
    if (gun) gun->SetActive(true);
    for (auto& sweat : listOfSweatPS) sweat->Stop();
    for (auto& sweat : listOfSweatPS) sweat->Object()->SetActive(false);
}
