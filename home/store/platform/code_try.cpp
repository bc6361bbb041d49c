#include "home/store/platform/code_try.h"

#include "engine/codec/hash.h"
#include "engine/data/preferences.h"

CodeTry::CodeTry(const std::string& code) : key("CodeTry.") {
    // " welcome" is the same as WELCOME.
    for (unsigned char c : code)
        if (!std::isspace(c)) key += char(std::toupper(c));
    Preferences& device = Preferences::Device();
    id = device.GetString(key);
    if (!id.empty()) return;
    device.SetString(key, id = NewGuid());
}

bool CodeTry::End() const {
    Preferences& device = Preferences::Device();
    if (device.GetString(key) != id) return false;
    device.Delete(key);
    return true;
}
