#pragma once

// Small things that move, fly, break and measure.
void BuildScriptsScene();
