#pragma once
#include "engine/draw/render_queue.h"
#include "engine/object/component.h"

// Lets the picture of a whole object count as one: what belongs to it is never mixed with
// what stands before or behind. Groups may lie within groups.
class SortingGroup : public Component {
public:
    int sortingLayer = 0, order = 0;
};

// The base of everything in the world that a camera can see.
//
// There are three ways to a material. `material` is shared: a change of its values shows on
// all who use it. OwnMaterial() is a copy for this one. Overrides() lays single values over
// the shared one, which stays in force for the rest.
class Renderer : public Component {
public:
    int sortingLayer = 0, order = 0;
    std::shared_ptr<Material> material;  // none: a plain picture

    Material& OwnMaterial();
    Material& Overrides();
    void ClearOverrides() { overrides = nullptr; }

    void Submit(RenderQueue& queue);

    Renderer() = default;
    // What belongs to the original alone is copied with it.
    Renderer(const Renderer& original);

protected:
    virtual const Mesh& Shape() = 0;
    virtual std::shared_ptr<Texture> Picture() const { return nullptr; }
    // None when the shape already lies in the world.
    virtual const Transform::Placement* ShapePlace() const { return &Place().World(); }

private:
    RenderOrder DrawOrder() const;

    std::shared_ptr<Material> own, overrides;
};
