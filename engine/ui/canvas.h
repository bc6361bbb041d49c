#pragma once
#include <optional>

#include "engine/ui/canvas_group.h"
#include "engine/ui/ui_rect.h"

class Graphic;

// A sheet on which the user interface is drawn. The outermost ones fill the screen, where
// world units are pixels and the origin is the lower left corner, or lie in the world like
// any other object. One within another lifts what it holds to an order of its own, above a
// dimmer for example.
class Canvas : public Component {
public:
    enum class Space { Screen, World };
    Space space = Space::Screen;
    // Later ones cover earlier ones. Within another canvas this only counts when it is set
    // to override that one's.
    int order = 0;
    bool overridesOrder = false;

    // Layouts are made for this many units; the sheet is never smaller, so that nothing is
    // cut off, and grows on the longer side of the screen.
    Vec2 reference{2160, 1080};

    // In pixels. All canvases of the screen follow.
    static Vec2 ScreenSize();
    static void SetScreenSize(Vec2 pixels);
    // How many pixels a distance on the reference screen of 2160 x 1080 is: thresholds for
    // fingers are given there.
    static float PixelsPerUnit();
    // How many pixels one unit of the reference is.
    float Scale() const;

    // The order that holds for what is drawn on it.
    int EffectiveOrder() const;
    bool IsRoot() const;

    void OnWoken() override { FitScreen(); }
    void OnEnabled() override { FitScreen(); }

    // All that is visible on the screen's canvases, from back to front.
    struct Shown {
        Graphic* graphic;
        CanvasGroup::Effect group;
        int order;
        std::optional<Rect> clip;  // by the masks around it, in world units
    };
    static std::vector<Shown> ShownGraphics(Space space = Space::Screen);

private:
    void FitScreen();
};
