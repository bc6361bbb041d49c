#pragma once
#include <memory>
#include <string>

#include "engine/object/scene_object.h"

class ImageView;
class Label;
struct EngineerData;
struct Sprite;

// What every card of an engineer shows: the portrait, the level, the speed, and what the next level costs.
struct EngineerCard {
    static constexpr int HighestLevel = 4;  // shown as 5

    Ref<Label> nameText, levelText, speedText, gemsToUpgradeText;
    Ref<ImageView> engineerImage;
    Ref<ImageView> engineerBg;
    Ref<SceneObject> gemsLevelUpHolder, maxLevelHolder, levelUpButton;

    void Show(const EngineerData& engineer, const std::shared_ptr<const Sprite>& portrait) const;
    // Pays for the next level. False when the gems don't suffice; the shop may have opened then.
    bool LevelUp(int engineerIndex, const std::string& reason) const;

    static std::string LevelText(int level);
    static std::string SpeedText(float speed, bool canLearn);  // and what the next level would add
    // The colours of a level.
    static void Tint(const Ref<ImageView>& background, int level);
};
