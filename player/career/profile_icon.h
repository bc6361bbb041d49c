#pragma once
#include <string>

#include "core/known_things.h"
#include "engine/object/component.h"

class ImageView;

enum class CosmeticUnlockCondition { None, ArenaProgression, IAP };
constexpr CosmeticUnlockCondition LastNamed(CosmeticUnlockCondition) { return CosmeticUnlockCondition::IAP; }

// A picture that stands for a player.
struct ProfileIconData {
    std::string id;
    std::string icon;  // name of the picture
    CosmeticUnlockCondition unlockCondition = CosmeticUnlockCondition::None;
    int unlockAtArena = 1;
    std::string bundleId;  // whose purchase unlocks it

    static void Fields(auto& field) {
        using P = ProfileIconData;
        field("id", &P::id, Known::New(Known::Face))("icon", &P::icon, Known::Picture);
        field("unlockCondition", &P::unlockCondition);
        field("unlockAtArena", &P::unlockAtArena, Known::Arena)("bundleId", &P::bundleId, Known::Product);
    }
};

// Shows one of them.
class ProfileIcon : public Component {
public:
    Ref<ImageView> icon;  // set by the scene
    std::string cachedId;

    virtual void SetData(const std::string& iconId);
    virtual void SetData(int orderIndex);
    virtual void SetData(const ProfileIconData& data);
};
