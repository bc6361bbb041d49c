#pragma once

// Lets the player's touches and keys reach the user interface, before anything else in the
// frame acts on them.
void StartUiInput();
