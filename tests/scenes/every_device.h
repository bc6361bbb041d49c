#pragma once
#include <algorithm>

#include "core/localization/localization.h"
#include "engine/net/web.h"
#include "engine/text/rich_text.h"
#include "engine/ui/label.h"
#include "tests/scenes/clock_texts.h"
#include "tests/scenes/started_game.h"
#include "ui/kit/background.h"

// Somebody's language, and the shape of their screen.
struct Device {
    const char *language, *shape;
    Vec2 size;

    friend void PrintTo(const Device& device, std::ostream* out) { *out << device.language << device.shape; }
};
constexpr Vec2 phoneSize{2160, 1080}, tabletSize{1440, 1080}, wideSize{2520, 1080};

// The longest texts, and one language of each script. Whoever reads translations sets ALL_LANGUAGES=1, and has the
// others besides.
inline std::vector<Device> Devices() {
    std::vector<Device> devices{{"longest", "", phoneSize},    {"ru", "_wide", wideSize}, {"zh", "", phoneSize},
                                {"he", "_tablet", tabletSize}, {"ar", "", phoneSize},     {"th", "_tablet", tabletSize},
                                {"ja", "_wide", wideSize}};
    if (std::getenv("ALL_LANGUAGES"))
        for (const char* other : {"en", "de", "fr", "es", "it", "pt", "id", "ko", "zh_TW"})
            devices.push_back({other, "", phoneSize});
    return devices;
}

// What the game finds when it starts.
class SystemLanguage {
protected:
    explicit SystemLanguage(const char* code) { setenv("LC_ALL", code, 1); }
    ~SystemLanguage() { unsetenv("LC_ALL"); }
};

// The whole game on one device after another. Every text that comes into sight must be translated, large enough to be
// read, and have room.
class EveryDevice : SystemLanguage, public StartScreen, public testing::WithParamInterface<Device> {
protected:
    EveryDevice() : SystemLanguage(GetParam().language), StartScreen(GetParam().size) {
        if (std::string_view(GetParam().language) == "longest") Quillon::Distribution::Localization::ShowLongest(true);
    }
    // No question of this game may be left for the next one.
    void TearDown() override { Web::Finish(1); }

    // Keeps a picture, too. Other players have names from all over the world.
    enum class Others { Absent, Present };
    static void See(const std::string& screen, Others others = Others::Absent) {
        Application::RunFrames(12, 0.05);
        for (const auto& label : SceneObject::FindAll<Label>())
            if (label->Object()->IsActiveInHierarchy() && !label->Text().empty()) Read(*label, screen, others);
        // What keeps fingers away can be seen.
        for (const auto& shown : Canvas::ShownGraphics()) {
            const auto label = dynamic_cast<Label*>(shown.graphic);
            if (label && !label->Text().empty() && shown.group.blocksInput) {
                EXPECT_GT(shown.group.opacity, 0.1f) << screen << " hides " << label->Text();
            }
        }
        KeepShot(screen);
    }
    static void KeepShot(const std::string& screen) {
        StartScreen::KeepShot(std::string("all_") + GetParam().language + GetParam().shape + "_" + screen);
    }

private:
    static void Read(Label& label, const std::string& screen, Others others) {
        const std::string place = screen + ": " + label.Text();
        const Vec2 room = label.Get<UiRect>()->Size(), needed = label.Layout().size;
        EXPECT_TRUE(needed.x <= room.x + 1 && needed.y <= room.y * 1.3f) << place;
        EXPECT_GE(label.Layout().fontSize, smallestLetters) << place;
        EXPECT_EQ(ClockTexts::FirstWithoutRoom(label), "") << place;
        EXPECT_FALSE(IsOnEdge(label)) << place;

        const std::string_view language(GetParam().language);
        const auto letters = RichText(label.Text(), 1).letters;
        const bool isAsian = std::ranges::any_of(letters, [](char32_t c) { return c >= 0x3040 && c < 0xA000; });
        EXPECT_TRUE(language.starts_with("zh") || language == "ja" || others == Others::Present || !isAsian) << place;
        const bool isLatin = std::string_view("longest en de fr es it pt id").find(language) != std::string_view::npos;
        EXPECT_TRUE(isLatin || !HasEnglishWords(letters)) << place;
    }
    // Several lines that reach the outline of their plate, or its thick lower edge.
    static bool IsOnEdge(const Label& label) {
        const TextLayout& text = label.Layout();
        const Ref<Tessaro::Background> plate = label.GetInParents<Tessaro::Background>();
        if (!plate || text.lines.size() < 2) return false;
        constexpr float capitals = 0.72f, outline = 14, lowerEdge = 17;
        const auto heightOf = [&](float y) { return label.Place().ToWorld(Vec2{0, y}).y; };
        const float top = heightOf(text.lines.front().baseline + capitals * text.fontSize);
        const auto corners = plate->Get<UiRect>()->WorldCorners();
        const float unit = (corners[1].y - corners[0].y) / plate->Get<UiRect>()->Size().y;
        return top > corners[1].y - outline * unit ||
               heightOf(text.lines.back().baseline) < corners[0].y + lowerEdge * unit;
    }
    // Two in a row: names and units of measurement may stand alone.
    static bool HasEnglishWords(const std::u32string& letters) {
        const auto isLatin = [&](size_t i) {
            return i < letters.size() && letters[i] < 128 && std::isalpha(int(letters[i]));
        };
        for (size_t i = 2; i < letters.size(); ++i)
            if (letters[i] == U' ' && isLatin(i - 1) && isLatin(i - 2) && isLatin(i + 1) && isLatin(i + 2)) return true;
        return false;
    }

    static constexpr float smallestLetters = 20;
};
