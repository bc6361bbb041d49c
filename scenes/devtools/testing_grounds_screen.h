#pragma once
#include "engine/object/scene_object.h"

class TestingGroundsPanel;

// The grounds themselves, far below the menu, and the controls around them.
Ref<TestingGroundsPanel> AddTestingGrounds();
