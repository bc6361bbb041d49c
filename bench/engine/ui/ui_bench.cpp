// A menu of 300 widgets: laid out, shaped and handed to the graphics processor's queue.
#include <benchmark/benchmark.h>

#include "engine/object/frame.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "engine/ui/ui_drawing.h"

namespace {

// 20 rows and their 14 cells each make the 300. Odd cells are images and even ones labels, 140 of
// each. The column's layout is returned so that a caller can run it again.
Ref<LineLayout> BuildMenu() {
    auto canvas = SceneObject::Create("canvas");
    canvas->Add<UiRect>();
    canvas->Add<Canvas>();
    auto column = SceneObject::Create("column", canvas);
    column->Add<UiRect>()->Stretch();
    auto layout = column->Add<LineLayout>();
    layout->direction = LineLayout::Direction::Column;
    for (int row = 0; row < 20; ++row) {
        auto line = SceneObject::Create("row", column);
        line->Add<UiRect>()->SetSize({2000, 50});
        line->Add<LineLayout>()->spacing = 4;
        for (int cell = 0; cell < 14; ++cell) {
            auto widget = SceneObject::Create("widget", line);
            widget->Add<UiRect>()->SetSize({120, 40});
            if (cell % 2)
                widget->Add<ImageView>();
            else
                widget->Add<Label>()->SetText("Level 12");
        }
    }
    layout->LayOutNow();
    return layout;
}

// Nothing is touched between the frames, which gives the price of a menu that merely stays open.
void MenuAtRest(benchmark::State& state) {
    BuildMenu();
    for (auto _ : state) {
        Frame::Run(1 / 60.);
        DrawUi();
    }
    Frame::Reset();
}
BENCHMARK(MenuAtRest)->Unit(benchmark::kMicrosecond);

void MenuWhereAllChanges(benchmark::State& state) {
    Ref<LineLayout> layout = BuildMenu();
    int frame = 0;
    for (auto _ : state) {
        // The layout runs before the new texts and alphas are set, so it works on those of the
        // frame before.
        layout->LayOutNow();
        ++frame;
        // The number differs from that of the frame before, so no label is given the text it
        // already has.
        for (Ref<Label> label : SceneObject::FindAll<Label>()) label->SetText("Level " + std::to_string(frame % 100));
        for (Ref<ImageView> image : SceneObject::FindAll<ImageView>()) image->SetAlpha(float(frame % 10) / 10);
        Frame::Run(1 / 60.);
        DrawUi();
    }
    Frame::Reset();
}
BENCHMARK(MenuWhereAllChanges)->Unit(benchmark::kMicrosecond);

}  // namespace
