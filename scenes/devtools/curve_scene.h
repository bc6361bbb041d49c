#pragma once

// Ground that follows a curve, with all numbers that shape it.
void BuildCurveScene();
