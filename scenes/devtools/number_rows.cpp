#include "scenes/devtools/number_rows.h"

Ref<InputField> NumberRows::Add(const char* words) {
    auto line = column.Box(words).Hang(0.5f, 1).At(0, -top).Size(width, height);
    top += height;
    line.Text(words, 32).Fill(0, 0, 170, 0).Align(0);
    auto field = line.Input("").Hang(1, 0.5f).Size(160, height - 4);
    field->label->Change([](TextFormat& f) { f.size = 32; });
    return field;
}
