#pragma once

// Where short messages of the SDK appear, in every scene from now on.
void AddToasts();
