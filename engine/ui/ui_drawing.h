#pragma once

// Draws the user interface: first what lies in the world, as the main camera sees it, then
// the sheets that fill the screen.
void DrawUi();
