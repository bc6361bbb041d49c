#include "field/combat/units/confusion.h"

#include <algorithm>

#include "field/combat/units/agent.h"
#include "player/catalogue/units_holder.h"

namespace {

bool IsHead(std::string name) {
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return name.find("head") != std::string::npos;
}

}  // namespace

Ref<SceneObject> Confusion::FindEnabledDescendantWithHead(Ref<SceneObject> holder) {
    for (const auto& child : holder->Children()) {
        if (child->IsActiveInHierarchy() && IsHead(child->name)) return child;
        if (auto below = FindEnabledDescendantWithHead(child)) return below;
    }
    return nullptr;
}

void Confusion::OnWoken() {
    auto agent = Get<Agent>();
    if (!agent || !agent->meshHolder) return;
    auto head = FindEnabledDescendantWithHead(agent->meshHolder);
    auto holder = UnitsHolder::Instance();
    if (!head || !holder || !holder->confusionParticles) return;
    cParticle = Instantiate(holder->confusionParticles, agent->meshHolder);
    cParticle->transform.SetPosition(head->transform.Position());
    cParticle->transform.SetLocalScale(Vec3::One());
}

void Confusion::TriggerEndConfusion() { Destroy(Ref<Component>(this)); }

void Confusion::OnDestroyed() {
    if (cParticle) Destroy(cParticle);
}
