#pragma once
#include <map>
#include <vector>

#include "engine/ui/scroll_view.h"

// A column of any length. Only the cells in sight exist: those that leave it at one end come back at the other.
class RecyclingList : public Component {
public:
    // Whoever knows what there is to show. All cells of a list are of one height.
    class Source {
    public:
        virtual ~Source() = default;
        virtual int GetNumberOfCells(const RecyclingList& scroller) const = 0;
        virtual float GetCellViewSize(const RecyclingList& scroller, int dataIndex) const = 0;
        // Takes a cell from the list, and fills it.
        virtual Ref<SceneObject> GetCellView(RecyclingList& scroller, int dataIndex, int cellIndex) = 0;
    };

    Ref<ScrollView> view;  // set by the scene
    Source* source = nullptr;

    // One that is out of sight, or a new one.
    Ref<SceneObject> TakeCell(const Ref<SceneObject>& prefab);
    // Everything anew, from the top.
    void ReloadData();
    // Brings a row to the middle, as far as the ends allow.
    void JumpToDataIndex(int dataIndex);

    void OnLateFrame() override { ShowCells(); }

private:
    void ShowCells();

    std::map<int, Ref<SceneObject>> cells;  // those in sight, by what they show
    std::vector<Ref<SceneObject>> spare;
    int count = 0;
    float cellHeight = 0;
};
