#pragma once
#include <memory>

#include "engine/destructible/composer.h"
#include "engine/object/transform.h"

class SpriteRenderer;

// Collects pictures of the scene to be baked into one. They are read again from what the build has drawn, since the
// processor has no access to those on the screen.
class SpriteBaking {
public:
    // The result is seen from the space of this transform.
    explicit SpriteBaking(const Transform& space) : space(space) {}

    void Add(const SpriteRenderer& renderer);
    Rect Bounds() const { return composer.Bounds(); }
    // From the lowest row up; the picture may be made in several goes, so that no frame takes too long.
    void BakeRows(Image& picture, Rect view, int firstRow, int rows) const;

private:
    const Transform& space;
    Composer composer;
    std::vector<std::shared_ptr<const Image>> pictures;  // kept while they are needed
};
