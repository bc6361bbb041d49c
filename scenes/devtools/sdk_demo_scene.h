#pragma once

// A page for each feature of the SDK, which works without the rest of the game.
void BuildSdkDemo();
