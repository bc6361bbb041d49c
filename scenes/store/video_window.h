#pragma once

// The desktop's videos for rewards.
void AddVideos();
