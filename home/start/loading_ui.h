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

    // How the bar runs on by itself, in seconds: for so long, with halts between these two.
    float fakeFinishDuration = 2;
    Vec2 randomPauseRange{0.05f, 0.25f};
    float pauseChancePerSecond = 1.5f;

    void ShowConnecting() { ShowStatus("bootstrap_connecting"); }
    void ShowLoggingIn() { ShowStatus("bootstrap_logging_in"); }
    void ShowLinkingAccount() { ShowStatus("bootstrap_linking_account"); }
    void ShowLinkingEmail() { ShowStatus("bootstrap_linking_email"); }
    void ShowLinkingGameCenter() { ShowStatus("bootstrap_linking_gamecenter"); }
    void ShowLinkingGooglePlay() { ShowStatus("bootstrap_linking_google"); }
    void ShowSyncingData() { ShowStatus("bootstrap_syncing_data"); }
    void ShowLoading() { ShowStatus("bootstrap_loading"); }
    void ShowLoginSuccessful();  // without dots: it is done
    // In red, and instead of the status: it is the player's turn.
    void ShowReconnect();
    void HideText();
    void UpdateProgress01(float share);

    // For a way whose end nobody can foresee: what is known of it fills the bar's beginning, and once that is done,
    // the rest fills by itself. Whoever then knows better says so by UpdateProgress01.
    void UpdateRealProgress01(float share);
    void StartFakeFinish();  // only once

    void OnWoken() override { UpdateProgress01(0); }

private:
    void ShowStatus(const char* key);
    void ShowProgress(float share);
    Routine FinishByItself();
    Routine AnimateDots(std::string status);

    RoutineHandle dots, fakeFinish;
    bool hasFakeFinishStarted = false;
};
