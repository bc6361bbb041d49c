#pragma once
#include <memory>
#include <string>

#include "engine/draw/image.h"

// Makes a film of single pictures.
class FilmMaker {
public:
    // Pictures of any size are brought to this one. Both sides are even.
    FilmMaker(int width, int height);
    ~FilmMaker();

    // Each later than the one before it.
    void Add(const Image& picture, double second);
    // The whole film as an MP4 file. Nothing can be added after that.
    std::string Finish();

private:
    struct Insides;
    std::unique_ptr<Insides> insides;
};
