#pragma once
#include <future>

// Where the main processor draws, its driver can't bear that a picture is filled or drawn with while another thread
// draws a frame: it looks for the picture in lists which the frame gives back meanwhile, and crashes. There all have
// turns: a frame for as long as it draws, a sheet for one strip, a rehearsal for one speck. The frame is always next.
// With a graphics processor nobody waits.
class DrawingTurn {
public:
    DrawingTurn();
    ~DrawingTurn();
    DrawingTurn(const DrawingTurn&) = delete;

    // Waits for a work backstage, which may need the turn that this thread has.
    static void LetPass(const std::future<void>& work);

private:
    const bool isNeeded;
};
