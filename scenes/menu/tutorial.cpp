#include "scenes/menu/tutorial.h"

#include "player/lessons/tutorial_controller.h"
#include "scenes/kit/ui.h"
#include "ui/motion/infinite_y_bounce.h"

void AddTutorial(Ref<SceneObject> controllers) {
    auto tutorial = controllers->GetInChildren<TutorialController>(SceneObject::Inactive::Included);
    Ui behind = Ui::Screen("TutorialBackground", Sheet::Dimmer);
    behind.Picture("ui/white").Fill().Colour(Palette::Ink.WithAlpha(0.55f)).Untouchable();
    Ui before = Ui::Screen("TutorialPointer", Sheet::Pointer);
    auto pointer = before.Box("Pointer").Size(10, 10);
    auto hop = pointer.Picture("battle/pointer").Size(120, 160).Untouchable().Add<InfiniteYBounce>();
    hop->startY = 0;
    hop->targetY = 30;
    tutorial->tutorialBackground = behind.Object();
    tutorial->pointer = pointer.Object();
    tutorial->orderOfPointedOut = int(Sheet::PointedOut);
}
