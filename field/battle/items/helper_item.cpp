#include "field/battle/items/helper_item.h"

#include "engine/object/scene_object.h"
#include "field/battle/items/general_castle_helper_item.h"

void HelperItem::Init(PlayingSide _playingSide, int _level) {
    SceneObject* holder = Object()->Parent();
    generalCastleHelperItem = holder->Parent()->Get<General_CastleHelperItem>();
    playingSide = _playingSide;
    level = _level;
    if (playingSide != PlayingSide::Enemy) return;
    const Vec3 scale = holder->transform.LocalScale();
    holder->transform.SetLocalScale({-scale.x, scale.y, scale.z});
}

bool HelperItem::IsArmed() const { return generalCastleHelperItem && generalCastleHelperItem->active; }

void HelperItem::SpendShot() const { generalCastleHelperItem->ReduceAmmo(); }
