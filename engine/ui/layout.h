#pragma once
#include <optional>

#include "engine/ui/ui_rect.h"

// How much room an element would like to have.
struct Room {
    Vec2 minimum, preferred;
    Vec2 greed;  // its share of whatever is left over; 0 takes none
};

// Whoever has a wish for room: texts, pictures, whole groups.
class HasRoom {
public:
    virtual ~HasRoom() = default;
    virtual Room WishedRoom() const = 0;
};

// Says by hand how much room an element wants, where its own wish does not serve.
class LayoutElement : public Component, public HasRoom {
public:
    std::optional<float> minimumWidth, minimumHeight, preferredWidth, preferredHeight, greedyWidth, greedyHeight;
    bool ignoresLayout = false;

    Room WishedRoom() const override;
};

struct Margins {
    float left = 0, right = 0, top = 0, bottom = 0;
};

// Places its children side by side, in their order. Who changes something below calls
// LayOutSoon (done once, before the frame is drawn) or LayOutNow (done when it returns,
// from the innermost group outwards and back, so that one call is enough).
class LayoutGroup : public Component, public HasRoom {
public:
    Margins margins;
    Vec2 alignment{0, 1};                        // where the children stand in the room they leave: upper left
    bool fitsWidth = false, fitsHeight = false;  // the group itself takes the size of its content

    void LayOutNow();
    void LayOutSoon() { isDue = true; }

    // After all that moves and changes, before anything that measures the result.
    static constexpr int LateFrameOrder = 50;
    void OnEnabled() override { LayOutSoon(); }
    void OnLateFrame() override {
        if (isDue) LayOutNow();
    }

protected:
    struct Item {
        Ref<UiRect> rect;
        Room room;
    };
    // The active children that take part, with their wishes.
    std::vector<Item> Items() const;
    Ref<UiRect> Rect() const { return Get<UiRect>(); }
    // Puts a child's upper left corner at a point counted from this group's upper left one.
    static void PlaceChild(UiRect& child, Vec2 fromUpperLeft, Vec2 size);
    virtual void Arrange() = 0;

private:
    bool isDue = true;
};

// A row or a column. Children get the room that they wish for; those without a wish keep
// their size. Greedy ones share what is left along the line, and fill it across.
class LineLayout : public LayoutGroup {
public:
    enum class Direction { Row, Column };
    Direction direction = Direction::Row;
    float spacing = 0;

    Room WishedRoom() const override;

protected:
    void Arrange() override;
};

// Cells of one size, row after row.
class GridLayout : public LayoutGroup {
public:
    Vec2 cell{100, 100}, spacing;
    int columns = 0;  // 0: as many as fit

    Room WishedRoom() const override;

protected:
    void Arrange() override;

private:
    int ColumnsFor(float width, int count) const;
};
