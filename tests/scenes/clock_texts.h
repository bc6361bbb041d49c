#pragma once
#include <algorithm>
#include <array>
#include <regex>
#include <string>

#include "engine/text/rich_text.h"
#include "engine/ui/label.h"
#include "engine/ui/ui_rect.h"
#include "ui/format_number.h"

// What a clock on a screen will show until its time is up: "27d 23h", "23h 59m", "59m 59s", or three units where it
// shows three. Each of these is read at a glance, so it has room, in one line.
class ClockTexts {
public:
    // The first one for which a label lacks room; none for most labels, which show no time.
    static std::string FirstWithoutRoom(Label& label) {
        const std::string shown = label.Text();
        std::string failed;
        std::optional<std::regex> now;
        for (auto [end, form] :
             {std::pair(28 * 24, "d h m"), {24, "h m s"}, {28 * 24, "d h"}, {24, "h m"}, {1, "m s"}}) {
            const std::string longest = FormatNumber::TimeLeft(TimeSpan::FromSeconds(end * 3600 - 1), form);
            const std::regex alike(std::regex_replace(longest, std::regex("\\d+"), "\\d+"));
            if (!now && std::regex_search(shown, alike)) now = alike;
            if (!now) continue;
            label.SetText(std::regex_replace(shown, *now, longest));
            if (failed.empty() && !HasRoom(label, longest)) failed = label.Text();
        }
        label.SetText(shown);
        return failed;
    }

private:
    static bool HasRoom(const Label& label, const std::string& time) {
        const TextLayout& layout = label.Layout();
        // It is the end of its text.
        const int end = int(RichText(label.Text(), 1).letters.size()), first = end - int(FromUtf8(time).size());
        const auto isOn = [&](const TextLayout::Line& line) {
            return std::ranges::any_of(layout.glyphs, [&](const TextLayout::Glyph& glyph) {
                const float y = glyph.area.Centre().y;
                return glyph.letter >= first && glyph.letter < end && y > line.baseline - line.descent &&
                       y < line.baseline + line.ascent;
            });
        };
        return layout.size.x <= label.Get<UiRect>()->Size().x + 1 && std::ranges::count_if(layout.lines, isOn) == 1;
    }
};
