#pragma once
#include "engine/object/component.h"
#include "engine/ui/controls.h"
#include "engine/ui/label.h"

// The picture that greets the player, while everything behind it is being prepared.
void BuildStartScene();

// Moves the bar as far as the preparations are, and says how far that is.
class StartProgress : public Component {
public:
    Ref<Slider> bar;
    Ref<Label> percent;

    void OnStarted() override;

private:
    Routine Prepare();
    void Show(float share);
};
