#pragma once
#include <functional>

// One frame of the game, from touch to picture. The parts of the engine that lie above the
// object core hang themselves into its stages.
class Frame {
public:
    // Plays what the given stretch of real time brings, and draws once.
    static void Run(double realSeconds);
    // For so long, in real time, all frames show the same moment of game time.
    static void HoldStill(double realSeconds);

    enum class Stage { Input, Physics, Tweens, Animators, Draw, End };
    // Calls something at this stage of every frame, after those that came before.
    static void At(Stage stage, std::function<void()> call);

    // Ends all objects and starts the clocks anew: for tests, and for the end of the game.
    static void Reset();

private:
    static void RunPart(double realSeconds, bool isDrawn);
    static void Call(Stage stage);
};
