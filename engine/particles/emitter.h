#pragma once
#include <string>
#include <vector>

#include "engine/base/known.h"
#include "engine/math/curve.h"
#include "engine/math/gradient.h"
#include "engine/math/vector.h"

// An effect written down as numbers: how particles are born, and what becomes of them.
struct Emitter {
    // Each particle draws its own value between the two.
    struct Span {
        float low = 0, high = 0;
        static void Fields(auto& field) { field("low", &Span::low)("high", &Span::high); }
    };
    struct Burst {
        float time = 0;
        int count = 10;
        static void Fields(auto& field) { field("time", &Burst::time)("count", &Burst::count); }
    };
    enum class Shape {
        Point,
        Disc,  // anywhere within the radius, flying outwards
        Rim,   // on the radius, flying outwards
        Box    // anywhere in the extent, flying along the direction
    };
    friend constexpr Shape LastNamed(Shape) { return Shape::Box; }

    std::string picture = "effects/dot";

    float delay = 0, duration = 1;
    bool isLooping = false;
    float rate = 0;  // particles a second
    std::vector<Burst> bursts;
    int mostParticles = 500;

    Vec2 offset;  // of the shape's middle from the object
    Shape shape = Shape::Point;
    float radius = 1;
    Vec2 extent{1, 1};
    float direction = 90, spread = 0;  // degrees; the spread counts to both sides

    Span life{1, 1}, speed, size{0.2f, 0.2f}, angle, spin;  // spin in degrees a second
    Color tintFrom, tintTo;                                 // each draws a colour between them
    float gravity = 0;                                      // pulls down, in units a second, each second
    float drag = 0;
    bool staysInWorld = true;  // else particles move along with their emitter
    bool pointsAhead = false;  // turned into its flight, like a spark

    // Factors over the life, from 0 to 1. An empty size curve changes nothing.
    Curve sizeOverLife;
    Gradient colorOverLife;

    static void Fields(auto& field) {
        field("picture", &Emitter::picture, Known::Picture)("delay", &Emitter::delay)("duration", &Emitter::duration);
        field("isLooping", &Emitter::isLooping)("rate", &Emitter::rate)("bursts", &Emitter::bursts);
        field("mostParticles", &Emitter::mostParticles)("offset", &Emitter::offset);
        field("shape", &Emitter::shape)("radius", &Emitter::radius);
        field("extent", &Emitter::extent)("direction", &Emitter::direction)("spread", &Emitter::spread);
        field("life", &Emitter::life)("speed", &Emitter::speed)("size", &Emitter::size)("angle", &Emitter::angle);
        field("spin", &Emitter::spin)("tintFrom", &Emitter::tintFrom)("tintTo", &Emitter::tintTo);
        field("gravity", &Emitter::gravity)("drag", &Emitter::drag)("staysInWorld", &Emitter::staysInWorld);
        field("pointsAhead", &Emitter::pointsAhead)("sizeOverLife", &Emitter::sizeOverLife);
        field("colorOverLife", &Emitter::colorOverLife);
    }
};
