#pragma once

// A castle of tapped blocks, in the pictures of each level.
void BuildCastleBuildingScene();
