#pragma once
#include "engine/draw/sprite.h"
#include "engine/particles/emitter.h"
#include "engine/ui/graphic.h"

// Pictures that burst from their place on a canvas and fly to a rectangle: coins into the
// purse, stars onto the bar. Much waits for their landing, a number that counts up or the
// next step of a ceremony, so they land on time without a screen too.
class UiParticles : public Graphic {
public:
    std::shared_ptr<const Sprite> sprite;
    Ref<UiRect> target;  // without one they only burst and vanish

    int count = 10;
    float delay = 0, duration = 0.2f;  // within which all of them set off
    Emitter::Span life{1, 1.5f};       // until the landing
    Emitter::Span burst{60, 160};      // how far they are thrown first
    Emitter::Span size{50, 70}, spin{-180, 180};
    float sizeAtEnd = 0.7f;  // a factor, as they land
    bool usesRealTime = false;

    Wiring<> onFirstArrived, onArrived, onLastArrived;

    void Play();
    // What flies goes on to its target; no more set off.
    void Stop();
    void StopAndClear();
    bool IsFlying() const { return isPlaying; }

    std::shared_ptr<Texture> Picture() const override { return sprite ? sprite->texture : nullptr; }
    void OnWoken() override;
    void OnFrame() override;

protected:
    void Build(Mesh& mesh) override;

private:
    struct Particle {
        Vec2 start, burst;
        float age, life, size, spin;
    };
    void SetOff();
    Vec2 Goal() const;

    std::vector<Particle> particles;
    float time = 0;
    int started = 0, arrived = 0, expected = 0;
    bool isPlaying = false;
};
