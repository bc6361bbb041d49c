#include "field/combat/units/agent_body_parts_ref_holder.h"

#include <utility>

namespace {

// Depth first, the holder itself included.
Ref<SceneObject> FindActive(Ref<SceneObject> below, const std::string& beginning) {
    if (below->IsActiveInHierarchy() && below->name.starts_with(beginning)) return below;
    for (auto& child : below->Children())
        if (auto found = FindActive(child, beginning)) return found;
    return nullptr;
}

}  // namespace

void AgentBodyPartsRefHolder::FindAll() {
    const std::pair<Ref<SceneObject>*, const std::string&> bones[] = {
        {&head, headName}, {&weapon, weaponName}, {&chest, chestName}, {&legL, legLName},   {&legR, legRName},
        {&armL, armLName}, {&armR, armRName},     {&handL, handLName}, {&handR, handRName},
    };
    for (auto& [bone, name] : bones)
        if (!*bone && !name.empty()) *bone = FindActive(Object(), name);
}
