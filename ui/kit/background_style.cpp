#include "ui/kit/background_style.h"

#include <algorithm>
#include <map>

#include "core/known_things.h"
#include "engine/base/class_state.h"
#include "engine/base/log.h"
#include "engine/data/curve_record.h"
#include "engine/data/own_files.h"
#include "engine/data/paths.h"
#include "ui/kit/background.h"
#include "ui/kit/background_limits.h"

namespace Tessaro {

namespace {

using Styles = std::map<std::string, BackgroundStyle>;

void Read(const Json& json, BackgroundStyle& style) {
    if (const Json* category = json.Find("category")) records::ReadPart(*category, style.category, "category");
    records::ReadPart(json, style.look, "");
}

Styles ReadAll() {
    constexpr const char* file = "config/styles.json";
    Styles styles;
    Log::Guard(file, [&] {
        const Json all = Json::Parse(ReadResource(file).value_or(""));
        const JsonReading reading(file);
        JsonReading::Note(all, Known::New(Known::Style));
        for (const auto& [name, json] : all.As<Json::Object>()) {
            BackgroundStyle style;
            std::string base;
            if (const Json* basedOn = json.Find("basedOn")) records::ReadPart(*basedOn, base, "basedOn");
            if (const auto found = styles.find(base); found != styles.end())
                style = found->second;
            else if (!base.empty())
                JsonReading::Forgives(json, JsonError("no style above is called " + base));
            Read(json, style);
            style.name = name;
            styles[name] = std::move(style);
        }
        reading.Tell(all);
    });
    if (styles.empty()) {
        Log::Error(std::string(file) + ": the game can't do without styles");
        OwnFiles::onUnreadable();
    }
    return styles;
}

const Styles& All() {
    static ClassState<Styles> styles;
    if (styles->empty()) *styles = ReadAll();
    return *styles;
}

}  // namespace

BackgroundLook BackgroundStyle::Usual() {
    BackgroundLook look;
    look.radiusUniform = 20;
    look.radius4 = {20, 20, 20, 20};
    look.outlineUniform = 6;
    look.outline4 = {6, 6, 6, 6};
    look.highlightH = 8;
    look.shadowH = 16;
    look.dropShadowOffset = {4, -4};
    look.dropShadowBlur = 8;
    look.dropShadowSpread = 0;
    look.frameOverlay = true;
    look.frameColor = Color::White();
    look.bubblePosition = 0.2f;
    for (auto gradient : BackgroundLook::Gradients) look.*gradient = nullptr;
    return look;
}

const BackgroundStyle& BackgroundStyle::Find(const std::string& name) {
    static const BackgroundStyle plain;
    auto found = All().find(name);
    if (found != All().end()) return found->second;
    Log::Error("There is no style " + name);
    return plain;
}

bool BackgroundStyle::Matches(const Background& plate) const {
    BackgroundLook own = look;
    BackgroundLimits::KeepRanges(own);
    const BackgroundLook& shown = plate.Wish();
    for (auto gradient : BackgroundLook::Gradients) own.*gradient = shown.*gradient;
    return own == shown;
}

void BackgroundStyle::CopyFrom(const Background& plate) { look = plate.Wish(); }

const BackgroundStyle* BackgroundStyle::Of(const Background& plate) {
    const auto found = std::ranges::find_if(All(), [&](const auto& style) { return style.second.Matches(plate); });
    return found == All().end() ? nullptr : &found->second;
}

}  // namespace Tessaro
