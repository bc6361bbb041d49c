#pragma once
#include <functional>

#include "ui/panel.h"

class ImageView;
class Label;
class UnitPreviewStage;

// Shows what a unit can do before the player owns it: it fires at a wall, again and again. Once the makers' film of it
// is here, that takes the place of the stage.
class UnitPreviewPanel : public UIPanel::Panel {
public:
    // Set by the scene. The stage is only built when somebody wants to watch.
    Ref<Label> unitNameField;
    Ref<ImageView> picture;
    std::function<Ref<UnitPreviewStage>()> makeStage;

    static void Preview(const std::string& unitId);

    void SetData(const std::string& unitId);
    void Close(float animTime = FadeSeconds, bool animateFade = true) override;
    void ForceClose();
    // None without a scene that makes one.
    Ref<UnitPreviewStage> Stage();
    void RestStage();

private:
    Ref<UnitPreviewStage> stage;
};
