#pragma once
#include <cstdlib>

// What the environment says by this name, for tests that can be asked for more than they usually play.
template <class Number>
Number Setting(const char* name, Number usual) {
    const char* text = std::getenv(name);
    return text ? Number(std::atof(text)) : usual;
}
