#include "engine/base/type_name.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

std::string TypeName(const std::type_info& type) {
    std::unique_ptr<char, void (*)(void*)> readable(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                    std::free);
    std::string name = readable ? readable.get() : type.name();
    // A namespace may stand before the name, but also within the arguments of a template.
    size_t end = name.find('<');
    size_t colon = name.rfind("::", end);
    return colon == std::string::npos ? name : name.substr(colon + 2);
}
