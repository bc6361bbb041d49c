#include "engine/draw/rehearsal.h"

#include <algorithm>

#include "engine/draw/camera.h"
#include "engine/draw/drawing_turn.h"
#include "engine/draw/gpu.h"
#include "engine/object/frame.h"

namespace {

constexpr double secondsToCache = 0.5;  // the driver writes there when it has nothing else to do

Mesh Speck() {
    Mesh speck;
    speck.AddQuad({}, {}, Color::White());
    return speck;
}

void DrawWith(const std::shared_ptr<Material>& material, RenderQueue::Target target) {
    const Mesh speck = Speck();
    RenderQueue queue;
    queue.Add(speck, nullptr, material, nullptr, {});
    const DrawingTurn turn;
    queue.Draw({-1, -1, 2, 2}, target);
}

}  // namespace

bool Rehearsal::AreOver() {
    // So many frames a slow computer plays before it draws one.
    constexpr long mostUndrawn = long(Time::LongestFrame / Time::LongestDelta);
    const auto all = SceneObject::FindAll<Rehearsal>();
    return std::none_of(all.begin(), all.end(), [](const Ref<Rehearsal>& r) {
        return Time::Frame() - r->drawn <= mostUndrawn && !(r->materials.empty() && r->built.empty());
    });
}

const Mesh& Rehearsal::Shape() {
    drawn = Time::Frame();
    return speck;
}

void Rehearsal::OnFrame() {
    static const bool isInFrame = (Frame::At(Frame::Stage::End, BuildNextOnes), true);
    (void)isInFrame;
    if (!IsDrawn()) return;  // nor is each frame on a slow computer
    speck.Clear();
    if (Gpu::IsSoftware() && (!IsDone(building) || !materials.empty()))
        ready = Time::UnscaledNow() + secondsToCache;
    else if (!built.empty() && Time::UnscaledNow() >= ready)
        ShowNext();
}

void Rehearsal::BuildNextOnes() {
    for (const Ref<Rehearsal>& r : SceneObject::FindAll<Rehearsal>())
        if (r->IsDrawn() && IsDone(r->building) && !r->materials.empty()) r->BuildNext();
}

void Rehearsal::BuildNext() {
    built.push_back(std::move(materials.back()));
    materials.pop_back();
    if (!Gpu::IsSoftware()) return;
    bool isInPicture = false;
    for (const Ref<Camera>& camera : SceneObject::FindAll<Camera>())
        isInPicture |= camera->target && camera->layers >> Object()->layer & 1;
    building = Backstage::Do([material = built.back(), isInPicture] {
        DrawWith(material, RenderQueue::Target::Screen);
        if (!isInPicture) return;
        Texture picture(4, 4, Texture::Format::Bytes);
        picture.BeginDrawing();
        DrawWith(material, RenderQueue::Target::Texture);
        Texture::EndDrawing();
    });
}

void Rehearsal::ShowNext() {
    material = std::move(built.back());
    built.pop_back();
    material->Renew();
    speck = Speck();
}
