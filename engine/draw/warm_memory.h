#pragma once

// Some memory that the system has handed over already. It does so page by page at the first touch, which takes twenty
// times as long as to fill a picture. So where the processor draws, a good piece of it is touched backstage and held
// back, until a picture comes into sight that nobody has expected.
class WarmMemory {
public:
    // Before the first thread begins: what is freed stays with the game, for all threads.
    static void Keep();
    // Holds a piece back again, if there is none.
    static void Refill();
    // Gives it back: whoever asks for memory next, such as the driver, gets this.
    static void Release();
};
