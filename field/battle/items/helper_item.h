#pragma once
#include "core/global_events.h"
#include "engine/object/component.h"

class General_CastleHelperItem;

// What one kind of helper does. It stands two levels below the root, which holds what all kinds share; the level in
// between is mirrored for the enemy.
class HelperItem : public Component {
public:
    Ref<General_CastleHelperItem> generalCastleHelperItem;
    PlayingSide playingSide = PlayingSide::None;
    int level = 1;  // counted from 0 once it is placed

    virtual void Init(PlayingSide _playingSide, int _level);
    // The item has been shot to pieces.
    virtual void DestroyHelperItem() {}
    // Of its owner's turns.
    virtual void OnTurnStarted() {}
    virtual void OnTurnEnded() {}

protected:
    bool IsArmed() const;
    // Tells the item that it has acted.
    void SpendShot() const;
};
