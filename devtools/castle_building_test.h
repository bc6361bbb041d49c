#pragma once
#include <array>
#include <vector>

#include "field/castle/castle_build_elements.h"

// Tries out how the pictures of walls, towers, roofs and windows fit together. The children of one holder mark the
// blocks of a castle, and its picture is built under another.
class CastleBuildingTest : public Component {
public:
    static constexpr int size = 20;

    // Set by the scene.
    Ref<SceneObject> testGridHolder, holder;
    int level = 1;

    std::array<std::array<int, size>, size> grid{};  // rows from the ground up: a block's level, 0 nothing, -1 a roof
    int width = 0;                                   // blocks on the ground
    std::vector<Ref<SceneObject>> bounds;            // of the castle's rim

    // Reads the blocks anew and builds what they make.
    void Rebuild();
    WallType GetWallType(int x) const;
    std::vector<AttachDirection> GetAttachDirections(int y, int x, bool ignoreSideToppers) const;

    void OnStarted() override;

private:
    using Picture = std::shared_ptr<const Sprite>;

    void ReadGrid();
    void MarkRoofs();
    void BuildCastle();
    void BuildRoof(int x, int y);
    void BuildBlock(int x, int y);
    void BuildBounds(int x, int y);
    Ref<SceneObject> Add(const std::string& name, Vec2 place, const Picture& picture, int order = 0);
    bool IsBlock(int y, int x) const { return grid[size_t(y)][size_t(x)] > 0; }
    bool IsRoof(int y, int x) const { return grid[size_t(y)][size_t(x)] < 0; }
    bool IsEmpty(int y, int x) const { return grid[size_t(y)][size_t(x)] == 0; }
};
