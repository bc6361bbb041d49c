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
        auto shared = material ? material : Material::Of("Sprite");
        material = own = std::make_shared<Material>(*shared);
    }
    return *own;
}

Material& Renderer::Overrides() {
    if (!overrides) overrides = std::make_shared<Material>(nullptr);
    return *overrides;
}

void Renderer::Submit(RenderQueue& queue) {
    std::shared_ptr<Material> shown = material;
    if (overrides) {
        shown = shown ? std::make_shared<Material>(*shown) : Material::Of("Sprite");
        shown->TakeValuesOf(*overrides);
    }
    queue.Add(Shape(), ShapePlace(), std::move(shown), Picture(), DrawOrder());
}

RenderQueue::Order Renderer::DrawOrder() const {
    Ref<SortingGroup> group = GetInParents<SortingGroup>();
    if (!group) return {sortingLayer, order, -Place().Position().z};
    return {group->sortingLayer, group->order, -group->Place().Position().z, group->Life().slot, sortingLayer, order};
}
