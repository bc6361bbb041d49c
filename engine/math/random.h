#pragma once
#include <cstdint>
#include <initializer_list>
#include <iterator>
#include <stdexcept>
#include <vector>

#include "engine/math/vector.h"

// A source of chance. Equal seeds give equal draws. Tests may also say outright what the
// next draws give.
class RandomSource {
public:
    // Without a seed, every source differs.
    RandomSource();
    explicit RandomSource(uint64_t seed) { Seed(seed); }
    void Seed(uint64_t seed) { state = origin = seed; }
    // What is drawn from here on depends on the seed and on how many series there were, but not on how much was drawn.
    void BeginSeries();

    // From a up to, but never, b. Where b lies below a, it counts downwards: -35 to -50
    // gives -35 to -49. Two equal ends give that number.
    int Range(int a, int b);
    // From a to b, both included.
    float Range(float a, float b);
    // From 0 to 1, both included.
    float Value() { return Range(0.f, 1.f); }
    // Evenly spread over the disc of radius 1. Takes two draws: a direction in degrees, and
    // a share of the area from 0 to 1.
    Vec2 InsideUnitCircle();
    // An index: each as likely as its weight is large beside the others. Where none has any, all are equal.
    size_t Weighted(const std::vector<float>& weights);

    // Like Range of whole numbers, but the ends must stand in order.
    int Next(int min, int max);
    // From 0 up to, but never, 1.
    double NextDouble();

    // The results of the next draws, in this order, before chance takes over again. One that
    // the draw could never have given is an error.
    void Script(std::initializer_list<double> results) { script.insert(script.end(), results); }
    void ForgetScript() { script.clear(); }

private:
    uint64_t Bits();
    double TakeScripted(double low, double high);

    uint64_t state = 0, origin = 0;
    std::vector<double> script;
};

// The chance that decides: equal seeds give equal battles.
class Random {
public:
    static int Range(int a, int b) { return Shared().Range(a, b); }
    static float Range(float a, float b) { return Shared().Range(a, b); }
    static float Value() { return Shared().Value(); }
    static Vec2 InsideUnitCircle() { return Shared().InsideUnitCircle(); }
    static size_t Weighted(const std::vector<float>& weights) { return Shared().Weighted(weights); }

    static void Seed(uint64_t seed) { Shared().Seed(seed); }
    static void BeginSeries() { Shared().BeginSeries(); }
    static void Script(std::initializer_list<double> results) { Shared().Script(results); }
    static void ForgetScript() { Shared().ForgetScript(); }

    static RandomSource& Shared();

    // For what is only seen or heard: nothing else changes by how much of it there is.
    static RandomSource& ForTheEye();
};

// Any of a list, each as likely as the others. An empty list is an error.
template <class List>
auto& GetRandom(List& list, RandomSource& source = Random::Shared()) {
    if (std::empty(list)) throw std::invalid_argument("List is empty");
    return list[size_t(source.Range(0, int(std::size(list))))];
}
