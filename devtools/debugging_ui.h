#pragma once
#include "engine/object/component.h"

class InputField;
class Label;

// The panel of what the SDK does otherwise for developers: placeholders instead of advertisements, and wishes for the
// next start.
class DebuggingUI : public Component {
public:
    // Set by the scene.
    Ref<SceneObject> container;
    Ref<InputField> mistId;
    Ref<Label> fakeAdState;

    void ToggleShowHide();
    void DebugIaaTracking();
    void TestTrackingOrder();
    void ClearData();
    void FakeAd();

private:
    void Refresh();
};
