#pragma once
#include "engine/physics/collider.h"

// Knows the outlines of something that changes more often than anybody asks for them.
class OutlineSource {
public:
    virtual ~OutlineSource() = default;
    // Sets those outlines that have changed.
    virtual void RefreshOutlines() = 0;
};

// Any number of polygons, in parts that can be replaced one by one. Their outlines may be
// hollow, but may not cross themselves.
class PolygonCollider : public Collider {
public:
    using Outline = std::vector<Vec2>;  // in the space of the object

    void SetOutlines(std::vector<Outline> newOutlines, size_t part = 0);
    void Clear();
    // From now on the source is asked before anybody looks.
    void SetSource(Ref<OutlineSource> newSource) { source = newSource; }

    // One list for each part; empty parts stay in it.
    const std::vector<std::vector<Outline>>& Outlines() const;
    bool IsEmpty() const;

protected:
    void RefreshParts() const override;

private:
    Ref<OutlineSource> source;
    std::vector<std::vector<Outline>> outlines;
};
