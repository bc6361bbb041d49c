#pragma once
#include <memory>

#include "engine/draw/texture.h"
#include "engine/sound/sound_clip.h"
#include "sdk/http.h"

namespace Mistvale {

// Pictures (PNG and JPEG) and sounds (WAV) from the web. What can't be read is an error too.
Task<HttpResponse<std::shared_ptr<Texture>>> GetTexture2D(std::string url, Http::Headers headers = Http::Headers());
Task<HttpResponse<std::shared_ptr<const SoundClip>>> GetAudioClip(std::string url,
                                                                  Http::Headers headers = Http::Headers());

}  // namespace Mistvale
