#pragma once

// The desktop's advertisements: a film of its own, for a reward or without.
void AddVideos();
