#pragma once
#include <cstddef>
#include <cstdint>

class RandomSource;

// Draws one of several, and never the same twice running: the ear notices.
class Variety {
public:
    size_t Next(size_t count);

    // Whatever chance decides about sounds. The battle's own must not depend on what is heard.
    static RandomSource& Chance();

private:
    size_t last = SIZE_MAX;
};
