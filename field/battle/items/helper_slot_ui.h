#pragma once
#include <string>
#include <vector>

#include "engine/object/component.h"

class ImageView;
class Label;
struct HelperItemSO;

// The small plate of a helper item on the battle's screen: what it is, its shots, and how far it has recharged.
class HelperSlotUI : public Component {
public:
    std::string helperItemID;

    // Set by the scene.
    Ref<ImageView> icon;
    Ref<Label> ammoText;
    int maxAmmo = 0;
    Ref<SceneObject> coolDownShading, destroyedGraphics, cooldownHolder;
    Ref<ImageView> coolDownFillImage;
    std::vector<Ref<SceneObject>> cooldownSteps;

    void Init(const HelperItemSO& helperItemSo, int helperItemLevel, int _maxAmmo);
    void ChangeAmmoText(int currentAmmo);
    void SetCooldownSteps(int cooldown);
    // 1 is empty.
    void ChangeCooldownProgress(float progress);
    void ToggleCooldownShading(bool val);
    void ToggleHelperDestroyed(bool status);
};
