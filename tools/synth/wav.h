#pragma once
#include <string>

#include "tools/synth/mix.h"

// 16 bits, stereo.
void WriteWav(const Stereo& sound, const std::string& path);
