#pragma once

// Gives every entry of WheelData its machinery: big wheels in treads, a track, legs, jets. They are templates; castles
// build themselves from copies.
void MakeLocomotions();
