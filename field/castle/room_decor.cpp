#include "field/castle/room_decor.h"

#include "engine/draw/renderers.h"
#include "field/battle/roster/spawn_point.h"

void RoomDecor::OnStarted() {
    auto place = GetInChildren<SpawnPoint>();
    if (!place) return;
    const auto column = size_t(place->index.x), row = size_t(place->index.y);
    if (!colors.empty()) niche->SetColor(colors[(column + 2 * row) % colors.size()]);
    for (size_t i = 0; i < things.size(); ++i) things[i]->SetActive((3 * column + 2 * row) % things.size() == i);
}
