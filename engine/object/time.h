#pragma once

// The clocks of the game, kept apart because mixing them up is the commonest mistake.
// Whatever belongs to the battle and its world runs on game time, which the time scale
// slows down, speeds up or stops. Whatever must go on meanwhile runs on unscaled time.
class Time {
public:
    // Game time: how long this frame lasts, and all of it since the start.
    static float Delta() { return delta; }
    static double Now() { return now; }
    // 0 stops the world, 7 is the fastest in use.
    static float Scale() { return scale; }
    static void SetScale(float newScale);

    static float UnscaledDelta() { return unscaledDelta; }
    static double UnscaledNow() { return unscaledNow; }

    // Physics runs in steps of a fixed length.
    static constexpr float PhysicsStep = 0.02f;
    // How far the picture lies between the last two physics steps, from 0 to 1.
    static float PhysicsBlend() { return float((now - physicsNow) / PhysicsStep); }

    static long Frame() { return frame; }

    // The longest stretch of game time that one frame may cover: springs and routines
    // would burst in longer ones.
    static constexpr float LongestDelta = 0.05f;
    // The longest frame that a slow computer plays as fast as any other.
    static constexpr float LongestFrame = 0.2f;

    // For the frame loop. A frame of the screen is played in as many parts as keep each
    // of them short; a hiccup of the machine is no game time beyond the longest delta.
    static int PartsOf(double realSeconds);
    static void Advance(double realSeconds);
    static bool TakePhysicsStep();
    static void Reset();

private:
    static inline float scale = 1, delta = 0, unscaledDelta = 0;
    static inline double now = 0, unscaledNow = 0, physicsNow = 0, lastFrame = 0;
    static inline long frame = 0;
};
