#include "engine/draw/shader_property.h"

#include <map>
#include <mutex>
#include <vector>

namespace {

struct Names {
    std::mutex door;
    std::map<std::string, int, std::less<>> ids;
    std::vector<const std::string*> byId;
};

// Never freed: static properties may outlive any other static.
Names& Known() {
    static Names& names = *new Names;
    return names;
}

}  // namespace

int ShaderProperty::IdOf(std::string_view name) {
    Names& names = Known();
    std::lock_guard lock(names.door);
    auto found = names.ids.find(name);
    if (found == names.ids.end()) {
        found = names.ids.emplace(name, int(names.byId.size())).first;
        names.byId.push_back(&found->first);
    }
    return found->second;
}

const std::string& ShaderProperty::Name() const {
    std::lock_guard lock(Known().door);
    return *Known().byId[size_t(id)];
}
