#pragma once

// What the system gives the game to work in. It hands each page over at its first touch, which takes longer than to
// fill a picture with it, and would hold just the frames that have the most to do.
class Memory {
public:
    // Asks at once for all that the game may ever need, in large pages, and gives nothing back before its end. What
    // isn't touched takes no room. To be called before the first thread begins.
    static void Keep();
    // Between two frames: touches a little more of what a whole round takes where a processor draws.
    static void TouchAhead();
};
