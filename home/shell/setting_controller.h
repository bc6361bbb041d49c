#pragma once
#include "engine/object/scene_object.h"
#include "sdk/remote_config.h"

// Shows the way to the redeem codes only while the makers give out any.
class SettingController : public Component {
public:
    Ref<SceneObject> CDKButton;  // set by the scene

    void OnEnabled() override {
        CDKButton->SetActive(Mistvale::RemoteConfig::Instance().GetCustomInt("CDKButtonEnable") == 1);
    }
};
