#pragma once
#include <string>

#include "engine/object/component.h"

// Knows the parts of a unit's figure, whatever they are called.
class AgentBodyPartsRefHolder : public Component {
public:
    std::string headName, weaponName, chestName, legLName, legRName, armLName, armRName, handLName, handRName;
    Ref<SceneObject> unitRoot, head, weapon, chest, legL, legR, armL, armR, handL, handR;

    // Looks for those that are not known yet: by name, or by what the name begins with.
    void FindAll();
};
