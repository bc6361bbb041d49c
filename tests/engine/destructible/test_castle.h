#pragma once
#include "engine/destructible/alpha_mask.h"
#include "engine/draw/image.h"

// A castle as the game has them, baked from blocks, and what else these tests and the
// benchmarks shoot with.

struct TestCastle {
    Image picture;  // 1024 x 1024
    AlphaMask mask;  // 128 x 128
};

TestCastle BuildTestCastle();

// A round blast with a ragged edge.
Image BlastShape(int size);

// The picture as the screen shows it: cut out by the mask.
Image Masked(const Image& picture, const AlphaMask& mask);
