#pragma once
#include "core/mono_singleton.h"
#include "home/store/iap/timed_store_panel.h"

class NoRV_StorePanel : public TimedStorePanel {
protected:
    TimeSpan TimeLeft() const override;
};

// Sells rewards without videos: for ever, or for some days at a time, which it watches over.
class NoRV_StoreController : public MonoSingleton<NoRV_StoreController> {
public:
    // Set by the scene.
    Ref<SceneObject> noRVPermanentPanel;
    Ref<NoRV_StorePanel> noRVStorePanelTemporary;

    bool IsRVTemporary() const { return isTemporaryNoRV; }
    bool IsActiveTemporary() const;
    // Ends the time when it is over. Without a time that runs it is endless.
    TimeSpan GetTimeLeft();

    void OnStoreOpen();
    void OnNoRVPurchased();

    void OnFrame() override;

protected:
    void OnInitialized() override;

private:
    void SaveNoRVData(bool isRunning, DateTime since);
    void OnTimeOver();
    void Show();

    bool isTemporaryNoRV = false, isActive = false;
    DateTime boughtDate;
    int durationDays = 0;
    double nextExpiryCheckTime = 0;  // in real time
};
