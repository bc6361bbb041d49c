#include "ui/kit/background_look.h"

namespace Tessaro {

namespace {

std::shared_ptr<const Gradient> Colours(std::vector<Gradient::ColorKey> colors, float alpha) {
    return std::make_shared<const Gradient>(std::move(colors), std::vector<Gradient::AlphaKey>{{0, alpha}, {1, alpha}});
}

}  // namespace

std::shared_ptr<const Gradient> BackgroundLook::GlowColours() {
    static const auto colours = Colours({{0, {0.5f, 0.8f, 1}}, {1, {0.8f, 0.5f, 1}}}, 0.8f);
    return colours;
}

std::shared_ptr<const Gradient> BackgroundLook::FrameColours() {
    static const auto colours =
        Colours({{0, {0.8f, 0.2f, 0.2f}}, {0.5f, {0.2f, 0.2f, 0.8f}}, {1, {0.8f, 0.2f, 0.2f}}}, 1);
    return colours;
}

std::shared_ptr<const Gradient> BackgroundLook::RainbowColours() {
    static const auto colours = Colours({{0, {1, 0, 0}},
                                         {0.17f, {1, 0.92156863f, 0.015686275f}},
                                         {0.33f, {0, 1, 0}},
                                         {0.5f, {0, 1, 1}},
                                         {0.67f, {0, 0, 1}},
                                         {0.83f, {1, 0, 1}},
                                         {1, {1, 0, 0}}},
                                        1);
    return colours;
}

}  // namespace Tessaro
