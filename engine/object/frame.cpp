#include "engine/object/frame.h"

#include <array>
#include <vector>

#include "engine/base/log.h"
#include "engine/object/hooks.h"
#include "engine/object/scene.h"
#include "engine/object/time.h"
#include "engine/object/waits.h"

namespace {

std::array<std::vector<std::function<void()>>, 6> stages;
double stillSeconds = 0;

void AdvanceClocks(double realSeconds) {
    const float scale = Time::Scale();
    if (stillSeconds > 0) Time::SetScale(0);
    stillSeconds -= realSeconds;
    Time::Advance(realSeconds);
    Time::SetScale(scale);  // nobody takes the moment for a stopped world
}

}  // namespace

void Frame::HoldStill(double realSeconds) { stillSeconds = realSeconds; }

void Frame::Run(double realSeconds) {
    int parts = Time::PartsOf(realSeconds);
    for (int part = 1; part <= parts; ++part) RunPart(realSeconds / parts, part == parts);
}

void Frame::RunPart(double realSeconds, bool isDrawn) {
    Scene::AdvanceLoading();
    AdvanceClocks(realSeconds);
    Call(Stage::Input);
    while (Time::TakePhysicsStep()) {
        Hooks::CallPhysicsStep();
        Call(Stage::Physics);
        Wait::ContinueAll(Moment::PhysicsStep);
    }
    Hooks::CallStarted();
    Hooks::CallFrame();
    Wait::ContinueAll(Moment::Frame);
    Call(Stage::Tweens);
    Call(Stage::Animators);
    Hooks::CallStarted();  // who came up meanwhile is drawn, too
    Hooks::CallLateFrame();
    if (isDrawn) Call(Stage::Draw);
    Wait::ContinueAll(Moment::EndOfFrame);
    if (isDrawn) Scene::ChangeOver();
    Call(Stage::End);
    Scene::FreeDestroyed();
}

void Frame::At(Stage stage, std::function<void()> call) { stages[size_t(stage)].push_back(std::move(call)); }

void Frame::Call(Stage stage) {
    for (auto& call : stages[size_t(stage)]) Log::Guard("Frame", call);
}

void Frame::Reset() {
    Scene::EndAll();
    Time::Reset();
    stillSeconds = 0;
}
