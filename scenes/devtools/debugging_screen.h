#pragma once
#include "engine/object/scene_object.h"

class DebuggingUI;

// The SDK's panel for developers, closed, with the placeholders that it switches on.
Ref<DebuggingUI> AddDebuggingScreen();
