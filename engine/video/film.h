#pragma once
#include <memory>
#include <string>

#include "engine/draw/image.h"

// A film in memory, to be seen from its beginning onwards. Its sound is passed over.
class Film {
public:
    // Reads an MP4 file up to its first picture. Throws std::runtime_error when it isn't one.
    explicit Film(std::string bytes);
    ~Film();

    double Seconds() const;
    // What is to be seen, once it has been shown.
    const Image& Picture() const;
    // Goes on to the picture of this moment, and passes over those in between. False if it is still the same one.
    bool Show(double second);
    void Rewind();

private:
    struct Insides;
    std::unique_ptr<Insides> insides;
};
