#pragma once
#include "engine/draw/renderer.h"

// Looks at the world and draws what it sees, on the screen or into a texture. Those with a
// higher order draw over the others.
class Camera : public Component {
public:
    float size = 5;         // half the height of what it sees
    uint32_t layers = ~0u;  // which layers it sees, a bit each
    Color background = Color::Black();
    bool clears = true;
    int order = 0;
    std::shared_ptr<Texture> target;  // none: the screen
    // What it draws into its target stays there until something has moved by half a pixel, and where nothing has
    // changed. For calm sights only: values of materials may change unnoticed.
    bool isPatient = false;
    // The part of its view that fills the picture, in shares. Only the picture changes: who asks where something is
    // gets the answer of the whole view.
    Rect shownPart{0, 0, 1, 1};
    // Takes what the screen shows before this camera draws on it.
    std::shared_ptr<Texture> shownBefore;

    // The oldest one that draws on the screen and bears the tag "MainCamera".
    static Ref<Camera> Main();

    Vec2 TargetSize() const;
    float Aspect() const { return TargetSize().x / TargetSize().y; }
    Rect View() const;  // the part of the world it sees
    Vec2 WorldToScreen(Vec2 point) const;
    Vec2 ScreenToWorld(Vec2 pixel) const;
    // In fractions of the picture, from the lower left corner.
    Vec2 WorldToViewport(Vec2 point) const { return (point - View().Min()) / View().Size(); }
    Vec2 ViewportToWorld(Vec2 share) const { return View().Min() + View().Size() * share; }

    void Draw();
    static void DrawAll();

private:
    void DrawChanges(const RenderQueue& queue);

    size_t drawnSight = 0;
};

// A place from which a scene may be seen. The main camera takes that of the active one with
// the highest priority; among equals, the one that was activated last. With none, it stays.
class VirtualCamera : public Component {
public:
    float size = 5;
    int priority = 10;

    static Ref<VirtualCamera> Current();

    void OnEnabled() override { activation = ++activations; }
    // After all that follows something with its camera.
    static constexpr int LateFrameOrder = 30;
    void OnLateFrame() override;

private:
    static inline long activations = 0;
    long activation = 0;
};
