#pragma once
#include "engine/object/component.h"

// Installs the settings of this build, and over them what a developer wants otherwise, when the boot scene wakes:
// before anything reads them.
class RemoteConfigController : public Component {
public:
    void OnWoken() override;
};
