#include "field/castle/room_decor.h"

#include <algorithm>

#include "engine/draw/renderers.h"
#include "field/battle/roster/spawn_point.h"

void RoomDecor::OnStarted() {
    ShowHangingWall();
    auto place = GetInChildren<SpawnPoint>();
    if (!place) return;
    const auto column = size_t(place->index.x), row = size_t(place->index.y);
    if (!colors.empty()) niche->SetColor(colors[(column + 2 * row) % colors.size()]);
    for (size_t i = 0; i < things.size(); ++i) things[i]->SetActive((3 * column + 2 * row) % things.size() == i);
}

// Rooms that nothing carries have lost the tiles of their lower half.
void RoomDecor::ShowHangingWall() {
    float lowest = 1, leftmost = 1;
    for (const auto& child : Object()->Children()) {
        if (child->name != "Tile") continue;
        lowest = std::min(lowest, child->transform.LocalPosition().y);
        leftmost = std::min(leftmost, child->transform.LocalPosition().x);
    }
    hangingWall->SetActive(lowest > 0);
    const bool isOpenOnLeft = leftmost > -0.3f;
    hangingWall->transform.SetLocalScale({isOpenOnLeft ? -1.f : 1.f, 1, 1});
}
