#pragma once
#include "engine/object/scene_object.h"

class ImageView;
class Label;
struct EngineerVisualData;

// Presents an engineer who has just joined the player, after a battle.
class NewEngineerPanel : public Component {
public:
    // Set by the scene.
    Ref<Label> engineerNameText;
    Ref<ImageView> engineerIcon, engineerBg;

    void SetData(const EngineerVisualData& engiVisualData);
};
