#pragma once
#include "core/mono_singleton.h"

enum class UtilitiesTutorialType { offensive, defensive, wheels };

// Shows once for each kind where a new helper item or wheel is to be found: the menu's button, then
// the tab, then the thing itself. One kind at a time.
class UtilitiesTutorialController : public MonoSingleton<UtilitiesTutorialController> {
public:
    bool shownOffensive = false, shownDefensive = false, shownWheels = false;
    Ref<SceneObject> utilitiesMenuButton, defensiveButton, offensiveButton;  // set by the scene
    UtilitiesTutorialType tempType = UtilitiesTutorialType::offensive;
    bool tutorialActive = false;
    UtilitiesTutorialType testType = UtilitiesTutorialType::offensive;

    // False when the player knows that kind already. It counts as shown from now on, wherever the
    // player leaves.
    bool TriggerTutorial(UtilitiesTutorialType type);
    // What the player does on the way.
    void OpenedPanel();
    void OpenedTab(int tabIndex);
    void ClickedOnItem() { End(); }
    void ClosedPanel() { End(); }
    // For developers: begins the lesson about that kind soon, and as often as they like.
    void TestTutorial();

protected:
    void OnInitialized() override;

private:
    void End();
    Ref<SceneObject> FirstItem() const;
    bool& ShownFlag(UtilitiesTutorialType type);
};
