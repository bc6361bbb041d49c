#include "scenes/kit/stat.h"

Ref<Label> AddStat(Ui place, const char* icon, const std::string& name) {
    place.Picture(icon).Hang(0, 0.5f).Size(66, 66).Untouchable();
    const auto line = [&](const std::string& text, float size, float low, float high) {
        return place.Text(text, size).Fill(80, low, 0, high).Align(0).Shrink(20);
    };
    line(name, 28, 48, -2);
    return line("", 42, -4, 34);
}
