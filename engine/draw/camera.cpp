/*
 * Gathers what each camera sees and draws it on the screen or into a texture. DrawAll sorts the
 * cameras and calls Draw, which fills a queue with the renderers on the camera's layers and sends
 * it at once, or hands it to DrawChanges if the camera is patient and has a target. Virtual
 * cameras draw nothing: the chosen one passes its place and size to the main camera.
 */
#include "engine/draw/camera.h"

#include <algorithm>
#include <utility>

#include "engine/draw/drawing_turn.h"
#include "engine/draw/gpu.h"
#include "engine/draw/kept_screen.h"
#include "engine/draw/sight.h"

Ref<Camera> Camera::Main() {
    for (Ref<Camera> camera : SceneObject::FindAll<Camera>())
        if (camera->Object()->tag == "MainCamera" && !camera->target) return camera;
    return nullptr;
}

Vec2 Camera::TargetSize() const { return target ? target->Size() : Gpu::Size(); }

Rect Camera::View() const { return Rect::Around(Place().Position().XY(), {2 * size * Aspect(), 2 * size}); }

Vec2 Camera::WorldToScreen(Vec2 point) const { return WorldToViewport(point) * TargetSize(); }

Vec2 Camera::ScreenToWorld(Vec2 pixel) const { return ViewportToWorld(pixel / TargetSize()); }

void Camera::Draw() {
    RenderQueue queue;
    for (Ref<Renderer> renderer : SceneObject::FindAll<Renderer>())
        if (renderer->IsEnabled() && layers >> renderer->Object()->layer & 1) renderer->Submit(queue);
    if (isPatient && target) return DrawChanges(queue);
    const DrawingTurn turn;
    if (target) target->BeginDrawing();
    if (shownBefore) {
        KeptScreen::Show();
        shownBefore->TakeScreen();
    }
    if (clears) target ? Sight::Clear(background) : KeptScreen::Clear(background);
    const Rect view = View();
    // Shares become world units: of a view from x = -10 that is 20 wide, a part with x 0.5 and
    // width 0.5 starts at 0 and is 10 wide.
    const Rect shown{view.x + shownPart.x * view.width, view.y + shownPart.y * view.height,
                     shownPart.width * view.width, shownPart.height * view.height};
    queue.Draw(shown, target ? RenderQueue::Target::Texture : RenderQueue::Target::Screen);
    if (target) Texture::EndDrawing();
}

void Camera::DrawChanges(const RenderQueue& queue) {
    // The target counts too, so a new texture gets its picture even if nothing in the world has
    // moved.
    size_t seen = queue.Fingerprint(View(), TargetSize()) ^ std::hash<Texture*>()(target.get());
    if (std::exchange(drawnSight, seen) == seen) return;
    static thread_local Batcher batcher;  // its memory serves one picture after the other
    queue.Arrange(batcher, View(), RenderQueue::Target::Texture);
    const DrawingTurn turn;
    Sight{background, {&batcher}}.DrawInto(*target);
}

void Camera::DrawAll() {
    auto cameras = SceneObject::FindAll<Camera>();
    // What is drawn into textures comes first: the screen may show it.
    std::stable_sort(cameras.begin(), cameras.end(), [](const Ref<Camera>& a, const Ref<Camera>& b) {
        // False sorts before true: a texture camera of order 5 precedes a screen camera of order
        // 0. Equal ones keep the order in which they were found.
        return std::pair(!a->target, a->order) < std::pair(!b->target, b->order);
    });
    for (Ref<Camera> camera : cameras)
        if (camera->IsEnabled()) camera->Draw();
}

Ref<VirtualCamera> VirtualCamera::Current() {
    Ref<VirtualCamera> current;
    for (Ref<VirtualCamera> candidate : SceneObject::FindAll<VirtualCamera>()) {
        if (!candidate->IsActiveAndEnabled()) continue;
        if (!current ||
            std::pair(candidate->priority, candidate->activation) > std::pair(current->priority, current->activation))
            current = candidate;
    }
    return current;
}

void VirtualCamera::OnLateFrame() {
    Ref<Camera> main = Camera::Main();
    // Each virtual camera may get here, but only the current one moves the main camera.
    if (!main || Current() != this) return;
    Vec3 place = Place().Position();
    // The main camera keeps its own depth.
    main->Place().SetPosition({place.XY(), main->Place().Position().z});
    main->size = size;
}
