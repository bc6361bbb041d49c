#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/label.h"

// One choice out of several. A tap opens the list; a tap on an entry, or anywhere else,
// closes it again.
class DropDown : public Selectable {
public:
    Ref<Label> label;        // shows the choice
    Ref<SceneObject> list;   // holds the entries, hidden while it is closed
    Ref<SceneObject> entry;  // asleep, to be copied: a Button with a Label below it
    Wiring<int> onChosen;

    void SetOptions(std::vector<std::string> newOptions, int chosen = 0);
    int Chosen() const { return chosen; }
    void Choose(int index);

    void OnClicked(const PointerTouch&) override;
    void Close();

private:
    void ShowChoice();
    // Downwards, or upwards where the screen ends.
    void Open();

    std::vector<std::string> options;
    int chosen = 0;
};
