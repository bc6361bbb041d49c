#pragma once
#include "engine/object/scene_object.h"

class DebugController;
class TestingGroundsPanel;

// The panel of everything that players would like to do too.
Ref<DebugController> AddCheats(Ref<SceneObject> canvas, Ref<TestingGroundsPanel> testingGrounds);
