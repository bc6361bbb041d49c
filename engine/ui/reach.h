#pragma once
#include "engine/object/scene_object.h"

// What a finger on the middle of an element would meet.

Vec2 MiddleOf(const SceneObject& element);  // on the screen, in pixels
// The element itself, or something in it.
bool IsInReach(const SceneObject& element);
// Something else, which lies above it. What it lies in doesn't, though the edge of a window that slides in passes over
// what it brings.
bool IsCovered(const SceneObject& element);
