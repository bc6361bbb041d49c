#include "engine/ui/layout.h"

#include <algorithm>
#include <cmath>

Room LayoutElement::WishedRoom() const {
    return {{minimumWidth.value_or(0), minimumHeight.value_or(0)},
            {preferredWidth.value_or(0), preferredHeight.value_or(0)},
            {greedyWidth.value_or(0), greedyHeight.value_or(0)}};
}

namespace {

// What a LayoutElement says holds; for the rest the largest wish among the others counts.
Room RoomOf(const UiRect& rect) {
    Room room;
    bool hasWish = false;
    for (Ref<HasRoom> wisher : rect.Object()->GetAll<HasRoom>()) {
        if (dynamic_cast<LayoutElement*>(wisher.Get())) continue;
        Room wish = wisher->WishedRoom();
        hasWish = true;
        room.minimum = {std::max(room.minimum.x, wish.minimum.x), std::max(room.minimum.y, wish.minimum.y)};
        room.preferred = {std::max(room.preferred.x, wish.preferred.x), std::max(room.preferred.y, wish.preferred.y)};
    }
    const Ref<LayoutElement> said = rect.Get<LayoutElement>();
    if (said) {
        room.minimum = {said->minimumWidth.value_or(room.minimum.x), said->minimumHeight.value_or(room.minimum.y)};
        room.preferred = {said->preferredWidth.value_or(room.preferred.x),
                          said->preferredHeight.value_or(room.preferred.y)};
        room.greed = {said->greedyWidth.value_or(0), said->greedyHeight.value_or(0)};
        hasWish |= said->preferredWidth || said->preferredHeight;
    }
    if (!hasWish) {
        // It keeps its size, but for what was said. A greedy one's is only what it got the last time.
        if (room.greed.x == 0 && !(said && said->minimumWidth)) room.minimum.x = rect.Size().x;
        if (room.greed.y == 0 && !(said && said->minimumHeight)) room.minimum.y = rect.Size().y;
    }
    room.preferred = {std::max(room.preferred.x, room.minimum.x), std::max(room.preferred.y, room.minimum.y)};
    return room;
}

Vec2 SizeOf(Margins m) { return {m.left + m.right, m.top + m.bottom}; }

// One of the two axes of a vector, so that rows and columns are one piece of code.
float& Along(Vec2& v, int axis) { return axis == 0 ? v.x : v.y; }
float Along(const Vec2& v, int axis) { return axis == 0 ? v.x : v.y; }

}  // namespace

std::vector<LayoutGroup::Item> LayoutGroup::Items() const {
    std::vector<Item> items;
    for (int i = 0; i < Object()->ChildCount(); ++i) {
        Ref<SceneObject> child = Object()->Child(i);
        Ref<UiRect> rect = child->Get<UiRect>();
        Ref<LayoutElement> element = child->Get<LayoutElement>();
        if (!rect || !child->IsActive() || (element && element->ignoresLayout)) continue;
        items.push_back({rect, RoomOf(*rect)});
    }
    return items;
}

void LayoutGroup::LayOutNow() {
    isDue = false;
    Ref<UiRect> rect = Rect();
    if (fitsWidth || fitsHeight) {
        Vec2 wished = WishedRoom().preferred, size = rect->Size();
        rect->SetSize({fitsWidth ? wished.x : size.x, fitsHeight ? wished.y : size.y});
    }
    Arrange();
    for (int i = 0; i < Object()->ChildCount(); ++i)
        if (Ref<LayoutGroup> inner = Object()->Child(i)->Get<LayoutGroup>()) inner->LayOutNow();
}

void LayoutGroup::PlaceChild(UiRect& child, Vec2 fromUpperLeft, Vec2 size) {
    child.SetAnchors({0, 1}, {0, 1});
    child.SetSize(size);
    child.SetAnchoredPosition(Vec2{fromUpperLeft.x, -fromUpperLeft.y} +
                              Vec2{size.x, -size.y} * Vec2{child.Pivot().x, 1 - child.Pivot().y});
}

Room LineLayout::WishedRoom() const {
    auto items = Items();
    int along = direction == Direction::Row ? 0 : 1, across = 1 - along;
    Room total;
    for (const Item& item : items) {
        Along(total.minimum, along) += Along(item.room.minimum, along);
        Along(total.preferred, along) += Along(item.room.preferred, along);
        Along(total.preferred, across) = std::max(Along(total.preferred, across), Along(item.room.preferred, across));
    }
    float gaps = spacing * std::max(0, int(items.size()) - 1);
    Along(total.minimum, along) += gaps;
    Along(total.preferred, along) += gaps;
    total.minimum += SizeOf(margins);
    total.preferred += SizeOf(margins);
    return total;
}

// Everybody gets the minimum first, then as much of the wish as there is room for, and
// what is still left goes to the greedy.
void LineLayout::Arrange() {
    auto items = Items();
    int along = direction == Direction::Row ? 0 : 1, across = 1 - along;
    Vec2 inner = Rect()->Size() - SizeOf(margins);

    float minimum = 0, preferred = 0, greed = 0;
    for (const Item& item : items) {
        minimum += Along(item.room.minimum, along);
        preferred += Along(item.room.preferred, along);
        greed += Along(item.room.greed, along);
    }
    float space = Along(inner, along) - spacing * std::max(0, int(items.size()) - 1);
    float fulfilled = preferred > minimum ? std::clamp((space - minimum) / (preferred - minimum), 0.f, 1.f) : 1;
    float surplus = std::max(0.f, space - preferred);
    float used = greed > 0 ? space : std::clamp(space, minimum, preferred);

    float alignAlong = along == 0 ? alignment.x : 1 - alignment.y;
    float alignAcross = across == 0 ? alignment.x : 1 - alignment.y;
    float at = (along == 0 ? margins.left : margins.top) + std::max(0.f, space - used) * alignAlong;
    for (const Item& item : items) {
        Vec2 size = item.room.minimum + (item.room.preferred - item.room.minimum) * fulfilled;
        if (greed > 0) Along(size, along) += surplus * Along(item.room.greed, along) / greed;
        bool fills = Along(item.room.greed, across) > 0;
        Along(size, across) = fills ? Along(inner, across) : Along(item.room.preferred, across);
        Vec2 corner;
        Along(corner, along) = at;
        Along(corner, across) =
            (across == 0 ? margins.left : margins.top) + (Along(inner, across) - Along(size, across)) * alignAcross;
        PlaceChild(*item.rect, corner, size);
        at += Along(size, along) + spacing;
    }
}

int GridLayout::ColumnsFor(float width, int count) const {
    if (columns > 0) return columns;
    if (fitsWidth) return std::max(1, count);
    return std::max(1, int(std::floor((width + spacing.x + 0.001f) / (cell.x + spacing.x))));
}

Room GridLayout::WishedRoom() const {
    int count = int(Items().size());
    int across = ColumnsFor(Rect()->Size().x - margins.left - margins.right, count);
    int rows = (count + across - 1) / across;
    across = std::min(across, count);
    Vec2 content{across * (cell.x + spacing.x) - spacing.x, rows * (cell.y + spacing.y) - spacing.y};
    if (count == 0) content = {};
    return {content + SizeOf(margins), content + SizeOf(margins), {}};
}

void GridLayout::Arrange() {
    auto items = Items();
    Vec2 inner = Rect()->Size() - SizeOf(margins);
    int across = ColumnsFor(inner.x, int(items.size()));
    Vec2 left = Rect()->Size() - WishedRoom().preferred;
    Vec2 start{margins.left + left.x * alignment.x, margins.top + left.y * (1 - alignment.y)};
    for (int i = 0; i < int(items.size()); ++i) {
        Vec2 place{float(i % across), float(i / across)};
        PlaceChild(*items[i].rect, start + place * (cell + spacing), cell);
    }
}
