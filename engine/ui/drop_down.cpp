/*
 * Fills a list with copies of one entry and lets a tap pick among them. SetOptions must come
 * before Choose, which turns away indices outside the options; it shows its first choice without
 * calling onChosen.
 */
#include "engine/ui/drop_down.h"

#include "engine/ui/layout.h"

void DropDown::SetOptions(std::vector<std::string> newOptions, int newChosen) {
    options = std::move(newOptions);
    chosen = newChosen;
    for (Ref<SceneObject> old : list->Children()) Destroy(old);
    for (int i = 0; i < int(options.size()); ++i) {
        Ref<SceneObject> made = Instantiate(entry, list);
        made->SetActive(true);
        made->GetInChildren<Label>(SceneObject::Inactive::Included)->SetText(options[size_t(i)]);
        made->Get<Button>()->onClickNow.Add(this, [this, i] {
            Close();
            Choose(i);
        });
    }
    ShowChoice();
    Close();
}

void DropDown::Choose(int index) {
    if (index == chosen || index < 0 || index >= int(options.size())) return;
    chosen = index;
    ShowChoice();
    onChosen(index);
}

void DropDown::ShowChoice() {
    if (label && chosen >= 0 && chosen < int(options.size())) label->SetText(options[size_t(chosen)]);
}

void DropDown::OnClicked(const PointerTouch&) {
    if (!IsInteractable()) return;
    if (list->IsActive())
        Close();
    else
        Open();
}

void DropDown::Open() {
    list->SetActive(true);
    // The entries are laid out before the corners are asked for below, so that these belong to the
    // list's new size.
    if (Ref<LayoutGroup> layout = list->Get<LayoutGroup>()) layout->LayOutNow();
    Ref<UiRect> rect = list->Get<UiRect>();
    auto hang = [&](float at) {
        // At 0 the list's top hangs on its parent's bottom edge; at 1 its bottom stands on the
        // parent's top edge.
        rect->SetAnchors({0.5f, at}, {0.5f, at});
        rect->SetPivot({0.5f, 1 - at});
        rect->SetAnchoredPosition({});
    };
    hang(0);
    if (rect->WorldCorners()[0].y < 0) hang(1);
}

void DropDown::Close() { list->SetActive(false); }
