/*
 * Dresses a button that offers a reward for a video and wires its parts into the RVButton that
 * runs it. AddVideoButton makes both and passes them on to FillVideoButton, which can also be
 * called with a button and a component that exist already.
 */
#include "scenes/videos/video_button.h"

#include "ui/motion/calling_shine.h"
#include "ui/motion/infinite_pulse.h"

namespace {

constexpr float iconSide = 92;

}  // namespace

void FillVideoButton(Made<::Button> button, Ref<RVButton> video, const VideoPlace& place, const char* words) {
    video->ID = place.id;
    video->dailyLimit = place.dailyLimit;
    video->rvEvent = place.report;
    video->hideAfterClick = false;
    video->watchAdButton = button;
    auto shine = button.Box("Shine").Hidden();
    shine.Add<CallingShine>();
    video->shineEffect = shine.Object();

    auto icon = button.Box("Icon").Hang(0, 0.5f).At(18, 6).Size(iconSide, iconSide);
    auto pulse = icon.Add<InfinitePulse>();
    pulse->pulseScale = 1.08f;
    pulse->button = Ref<::Button>(button);
    // The three pictures fill the same box, and only this one starts visible. The pulse sits on
    // the box, so it moves whichever is shown.
    video->watchIcon = icon.Picture("icons/video").Fill().Untouchable().Object();
    video->replaceUIIfNoRV = icon.Picture("icons/gift").Fill().Untouchable().Hidden().Object();
    auto wheel = icon.Picture("icons/retry").Fill().Untouchable().Hidden();
    wheel.Spin(-360);
    video->spinner = wheel.Object();
    // The icon starts at 18 and is 92 wide, so it ends at 110. The words begin at 122, a gap of
    // 12.
    constexpr float left = iconSide + 30, right = 20;
    auto text = button.Text(Words(words), 46).Fill(left, 62, right, 12).Shrink(22);
    auto limit = button.Text("", 34).Fill(left - 8, 22, right - 8, 86).Shrink(20);
    for (const auto& line : {text, limit}) line->Change([](TextFormat& f) { f.wraps = false; });
    video->limitText = limit;
}

Made<RVButton> AddVideoButton(Ui parent, const VideoPlace& place, const char* words) {
    auto button = parent.Button("", Look::Secondary);
    Made<RVButton> video(button.Add<RVButton>());
    FillVideoButton(button, video, place, words);
    return video;
}
