/*
 * Searches the shown graphics from the last to the first for a button that can be pressed now, and
 * prefers one that does not lead home.
 */
#include "ui/way_out.h"

#include <ranges>

#include "engine/ui/canvas.h"
#include "engine/ui/reach.h"

Ref<Button> WayOut::Nearest() {
    Ref<Button> home;
    for (const auto& shown : Canvas::ShownGraphics() | std::views::reverse) {
        const auto way = shown.graphic->Get<WayOut>();
        const auto button = way ? way->Get<Button>() : nullptr;
        if (!button || !button->IsInteractable() || !IsInReach(*button->Object())) continue;
        if (!way->leadsHome) return button;
        // Only remembered: a window's button may still turn up further on, and it wins.
        if (!home) home = button;
    }
    return home;
}
