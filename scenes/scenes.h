#pragma once

// The scenes of the game, in their order: the first one greets the player while everything
// behind it gets ready, the second one is the game.
void DefineScenes();
