#pragma once
#include "scenes/kit/ui.h"
#include "ui/motion/pop_in_on_enable.h"
#include "ui/pop_up.h"

// A window over the dimmed screen. Its cross leads out of it, and so do Escape and a tap beside it.
struct Window {
    Made<ImageView> plate;
    Made<Button> cross;  // while it is hidden, the window must be answered
};
Window AddWindow(Ui sheet, const char* name, Vec2 size);
// The way out of a plate that has no dimmed screen behind it.
Made<Button> AddCross(Ui plate);

template <class Kind>
struct PopUpWindow {
    Made<ImageView> plate;
    Ref<Kind> popUp;
};

// A window that comes up over whatever is there, closed until somebody opens it:
//
//     auto [window, popUp] = AddPopUp(On(controllers, MenuLayer::News), "News", {1200, 900});
//     window.Title(Words("news_title"));
//     …
//     popUp->Open();
template <class Kind = PopUp>
PopUpWindow<Kind> AddPopUp(Ui layer, const char* name, Vec2 size) {
    auto sheet = layer.Box(name).Fill();
    auto popUp = sheet.template Add<Kind>();
    auto [plate, cross] = AddWindow(sheet, "Window", size);
    popUp->closeButton = cross->template Get<Tessaro::Button>();
    sheet.Hidden();
    return {plate, popUp};
}

// The same for a window that the PanelController opens and closes, as it does with whole screens.
template <class Panel>
PopUpWindow<Panel> AddDialog(Ui layer, const char* name, Vec2 size) {
    auto sheet = layer.Box(name).Fill();
    auto panel = sheet.template Add<Panel>();
    sheet.template Add<CanvasGroup>();
    auto [plate, cross] = AddWindow(sheet, "Window", size);
    plate.template Add<PopInOnEnable>()->animationDuration = 0.25f;
    cross.OnClick(panel, &Panel::ForceClose);
    return {plate, panel};
}
