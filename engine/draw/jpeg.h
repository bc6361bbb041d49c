#pragma once
#include <optional>
#include <string_view>

#include "engine/draw/image.h"

// A photograph from the web. None when the bytes are no JPEG picture, or a larger one than any
// screen needs.
std::optional<Image> ReadJpeg(std::string_view bytes);
