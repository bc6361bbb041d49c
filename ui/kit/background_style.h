#pragma once
#include <string>

#include "ui/kit/background_look.h"

namespace Tessaro {

class Background;

// A whole look by name, so that the game has one kind of card and one kind of button. They
// stand in config/styles.json; what a style doesn't name is as in the one that it is based on
// ("basedOn", an earlier one), or as in the usual look. Gradients that it doesn't name stay the plate's own.
struct BackgroundStyle {
    enum class Category { Buttons, Panels, Labels, Popups, Other };
    friend constexpr Category LastNamed(Category) { return Category::Other; }

    std::string name;
    Category category = Category::Other;
    BackgroundLook look = Usual();

    // Chunkier than a bare plate.
    static BackgroundLook Usual();
    // A missing one is an error in the log, and a plain plate.
    static const BackgroundStyle& Find(const std::string& name);

    // Whether a plate shows exactly this; colours that run from one to another may differ.
    bool Matches(const Background& plate) const;
    void CopyFrom(const Background& plate);
    // None if no style has made it, or if it has changed since.
    static const BackgroundStyle* Of(const Background& plate);
};

}  // namespace Tessaro
