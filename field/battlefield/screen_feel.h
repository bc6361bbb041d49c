#pragma once
#include "engine/draw/camera.h"
#include "engine/draw/renderers.h"

// Lets the player feel a hit: the picture shakes, bends, parts its colours and lights up, each for a blink.
//
// All of it is only for the eye. Fingers and the battle go by a camera at rest, and while the player aims so does the
// picture. Only the moment of stillness at a heavy hit is of the game's time, so it comes whatever the settings say.
class ScreenFeel : public Component {
public:
    // Set by the scene.
    Ref<Camera> glassCamera;    // draws the glass over it
    Ref<SpriteRenderer> glass;  // shows what lies behind it, distorted

    void ShakeLittle() { shake.Begin(0.005f, 0.2f); }
    void ShakeMore() { shake.Begin(0.012f, 0.3f); }
    void ShakeHard();
    void PartColours() { chroma.Begin(0.012f, 0.3f); }
    void Bend() { lens.Begin(0.09f, 0.35f); }
    void LightUp() { flash.Begin(0.35f, 0.2f); }

    // Leaves only a gentle shaking, which costs nothing.
    void SavePower(bool saves) { savesPower = saves; }

    // The cameras have moved.
    static constexpr int LateFrameOrder = 50;
    void OnStarted() override;
    void OnLateFrame() override;

private:
    // Strongest at its start. A weaker one doesn't interrupt it.
    class Pulse {
    public:
        void Begin(float strength, float seconds);
        float Strength() const;

    private:
        float strongest = 0, duration = 0;
        double begin = 0;
    };

    void Shake();
    void FitGlass();
    void ShowGlass();

    Ref<Camera> shaken;
    Pulse shake, chroma, lens, flash;
    double lastStill = -100;
    bool savesPower = false;
};
