#pragma once
#include <cstddef>
#include <cstdint>

// Draws one of several, and never the same twice running: the ear notices.
class Variety {
public:
    size_t Next(size_t count);

private:
    size_t last = SIZE_MAX;
};
