#include "sdk/lasting_id.h"

#include "engine/codec/hash.h"
#include "engine/data/preferences.h"

std::string Mistvale::LastingId(const char* key) {
    std::string id = Preferences::Device().GetString(key);
    if (id.empty()) Preferences::Device().SetString(key, id = NewGuid());
    return id;
}
