#include "engine/draw/renderer.h"

Renderer::Renderer(const Renderer& original)
    : Component(original),
      sortingLayer(original.sortingLayer),
      order(original.order),
      material(original.material),
      overrides(original.overrides ? std::make_shared<Material>(*original.overrides) : nullptr) {
    if (original.own && original.own == original.material) material = own = std::make_shared<Material>(*original.own);
}

Material& Renderer::OwnMaterial() {
    if (!own || own != material) {
        material = own = std::make_shared<Material>(material ? *material : *Material::Plain());
    }
    return *own;
}

Material& Renderer::Overrides() {
    if (!overrides) overrides = std::make_shared<Material>(nullptr);
    return *overrides;
}

void Renderer::Submit(RenderQueue& queue) {
    const Mesh& shape = Shape();  // making it may choose the material
    queue.Add(shape, ShapePlace(), material, Picture(), DrawOrder(), {}, 1, overrides.get());
}

namespace {

// Enters the sorting groups around the object, the outermost first, and gives their number.
size_t EnterGroups(const SceneObject* object, RenderOrder& order) {
    if (!object) return 0;
    size_t count = EnterGroups(object->Parent(), order);
    Ref<SortingGroup> group = object->Get<SortingGroup>();
    if (!group || !group->IsEnabled() || count + 1 == order.places.size()) return count;
    order.places[count] = {group->sortingLayer, group->order, -object->transform.Position().z, group->Life().slot};
    return count + 1;
}

}  // namespace

RenderOrder Renderer::DrawOrder() const {
    RenderOrder order;
    size_t groups = EnterGroups(Object(), order);
    order.places[groups] = {sortingLayer, this->order, -Place().Position().z};
    return order;
}
