#pragma once

// Perlin noise: a smooth random landscape, always the same one. Values lie between 0 and 1
// and are 0.5 at whole numbers. It takes doubles, since hills are sampled far from zero.
double PerlinNoise(double x);
double PerlinNoise(double x, double y);
