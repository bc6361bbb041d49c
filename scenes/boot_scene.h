#pragma once

// The scene that greets the player, and the few things that it leaves behind for all others:
// the save, the sounds, and the cover over every change of scene.
void BuildBootScene();
