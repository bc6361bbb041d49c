#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/label.h"

// What the player sees while the game gets ready: how far it is, and what it is doing, with
// one, two, three dots behind it. Each part may be missing.
class LoadingUI : public Component {
public:
    Ref<Slider> castleFill;
    Ref<Label> percentTxt, statusTxt;
    Ref<Label> failureTxt;  // on the plate with the way out
    float dotStep = 0.35f;
    int dotMax = 3;

    void ShowConnecting() { ShowStatus("bootstrap_connecting"); }
    void ShowSyncingData() { ShowStatus("bootstrap_syncing_data"); }
    void ShowLoading() { ShowStatus("bootstrap_loading"); }
    // In red, and instead of the status: it is the player's turn.
    void ShowReconnect();
    void HideText();
    void UpdateProgress01(float share);

    void OnWoken() override { UpdateProgress01(0); }

private:
    void ShowStatus(const char* key);
    Routine AnimateDots(std::string status);

    RoutineHandle dots;
};
