#include "scenes/kit/window.h"

#include "ui/tap_beside.h"

Made<Button> AddCross(Ui plate) { return plate.IconButton("close", Look::Danger).Hang(1, 1).At(36, 36).Size(108, 108); }

Window AddWindow(Ui sheet, const char* name, Vec2 size) {
    // Beyond the edges of the screen too: a window grows as it opens.
    auto beside = sheet.Dim().Add<TapBeside>();
    auto plate = sheet.Panel(name).Size(size.x, size.y);
    auto cross = AddCross(plate);
    beside->cross = cross;
    return {plate, cross};
}
