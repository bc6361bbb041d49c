#pragma once
#include "engine/draw/render_queue.h"

// The screen of a computer whose main processor draws. What a frame shows is held back until all of it is known. Then
// only those parts are drawn in which something has changed since the last frame; the rest of the picture is kept.
class KeptScreen {
public:
    // One frame, as long as this lives. With a graphics processor it does nothing: there all is drawn at once.
    KeptScreen();
    ~KeptScreen() { Show(); }
    KeptScreen(const KeptScreen&) = delete;

    static void Clear(Color background);
    // Whether what is drawn on the screen is held back now: then it comes here.
    static bool IsWaiting();
    static void Add(RenderQueue queue, Rect view);

    // Ends it early, for whoever needs the picture as it is: the rest of the frame is drawn at once.
    static void Show();
};
