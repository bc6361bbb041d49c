/*
 * Lays rows out under the top of the content, row i at i times cellHeight, and fills only those
 * that the window touches. ReloadData asks the source for count and height, puts the cells away
 * and starts at the top; after that ShowCells compares the scroll position with what is shown on
 * each late frame. Cells that drop out go to spare, from which TakeCell serves the source before
 * it makes new ones.
 */
#include "ui/recycling_list.h"

#include <algorithm>
#include <cmath>

Ref<SceneObject> RecyclingList::TakeCell(const Ref<SceneObject>& prefab) {
    if (spare.empty()) return Instantiate(prefab, view->content->Object());
    const auto cell = spare.back();
    spare.pop_back();
    cell->SetActive(true);
    return cell;
}

void RecyclingList::ReloadData() {
    count = source ? source->GetNumberOfCells(*this) : 0;
    cellHeight = count > 0 ? source->GetCellViewSize(*this, 0) : 0;
    for (const auto& [index, cell] : cells) {
        cell->SetActive(false);
        spare.push_back(cell);
    }
    cells.clear();
    view->content->SetSize({view->content->Size().x, float(count) * cellHeight});
    view->SetNormalizedPosition({0, 1});
    ShowCells();
}

void RecyclingList::JumpToDataIndex(int dataIndex) {
    const float window = view->Get<UiRect>()->Size().y, slack = float(count) * cellHeight - window;
    if (slack <= 0) return;
    // How far the content must move up to centre the row. With 20 rows of 100 in a window of 500,
    // slack is 1500 and row 10 gives 1050 - 250 = 800, so the position is 1 - 800 / 1500, about
    // 0.47. Row 0 gives -200, which is clamped to the top.
    const float above = (float(dataIndex) + 0.5f) * cellHeight - window / 2;
    view->SetNormalizedPosition({0, 1 - std::clamp(above / slack, 0.f, 1.f)});
    ShowCells();
}

void RecyclingList::ShowCells() {
    // An empty list also has a cellHeight of 0, by which the lines below would divide.
    if (count == 0) return;
    const float above = view->content->AnchoredPosition().y, window = view->Get<UiRect>()->Size().y;
    const int first = std::max(int(std::floor(above / cellHeight)), 0);
    const int last = std::min(int(std::floor((above + window) / cellHeight)), count - 1);
    // Clearing out comes before filling, so that a cell that has just left can serve a new row in
    // the same pass.
    std::erase_if(cells, [&](const auto& shown) {
        if (shown.first >= first && shown.first <= last) return false;
        shown.second->SetActive(false);
        spare.push_back(shown.second);
        return true;
    });
    for (int i = first; i <= last; ++i) {
        if (cells.contains(i)) continue;
        const auto cell = cells[i] = source->GetCellView(*this, i, int(cells.size()));
        auto rect = cell->Get<UiRect>();
        rect->SetPivot({0.5f, 1});
        rect->SetAnchors({0.5f, 1}, {0.5f, 1});
        rect->SetAnchoredPosition({0, -float(i) * cellHeight});
    }
}
