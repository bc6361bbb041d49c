#pragma once

// All small movements of which screens are made, each on a card with its name.
void BuildMotionScene();
