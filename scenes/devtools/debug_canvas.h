#pragma once

// The placeholders that developers see instead of advertisements, while IAA::IsDebugging is on.
void AddDebugCanvas();
