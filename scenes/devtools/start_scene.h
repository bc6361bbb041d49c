#pragma once

// The bar of the start, how it runs on by itself, and all words that may stand over it.
void BuildStartScene();
