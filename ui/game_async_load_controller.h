#pragma once
#include <functional>
#include <map>
#include <vector>

#include "core/persistent_singleton.h"
#include "engine/object/task.h"

// The large pop-ups, which few players open in a session. Each is built when it is first
// asked for, and put away or taken apart when it is hidden.
//
//     Ref<SceneObject> popUp = co_await GameAsyncLoadController::Instance()->ShowUI(type, root);
//     loading->Close();
//     if (popUp) popUp->SetActive(true);

enum class AsyncUIType {
    PiggyBankPanel,
    PlayerInfoPanel,
    EndOfWeekRewardPanel,
    OldUserPanel,
    LoginStreakRewardsPanel,
    ResetDailyRewardsPanel,
    UnitPreviewPanel,
    SaveYourStreakPanel,
    ConclusionPanel,
    ZephraSidebar,
    ZephraDesktop,
    MinigameFixProductPanel,
    StarterPackPopup,
    WechatDesktop,
    WechatCollection,
    WechatGameClub,
    CDKExchangePanel,
    SharePopupPanel
};
constexpr AsyncUIType LastNamed(AsyncUIType) { return AsyncUIType::SharePopupPanel; }

class GameAsyncLoadController : public PersistentSingleton<GameAsyncLoadController> {
public:
    struct AsyncUIConfig {
        AsyncUIType UIName{};
        std::function<Ref<SceneObject>()> makeTemplate;
        bool ReleaseOnDisable = false;  // otherwise it is only put away
    };

    // Set by the scene. Of two for the same pop-up the later one counts.
    std::vector<AsyncUIConfig> uiReferenceList;
    Ref<SceneObject> defaultUIRoot;  // where pop-ups wait

    // None while it is being loaded for somebody else, a second tap for example, and when it
    // can't be loaded: whoever shows a loading panel meanwhile always takes it away again. One
    // that exists already is given as it is, wherever it stands.
    Task<Ref<SceneObject>> ShowUI(AsyncUIType type, Ref<SceneObject> uiRoot);
    void PreloadUI(AsyncUIType type) { ShowUI(type, defaultUIRoot); }
    // Only if it is loaded.
    Ref<SceneObject> GetUI(AsyncUIType type) const;

    void HideUI(AsyncUIType type);
    // Before the game scene starts anew.
    void ReleaseAll();

protected:
    void OnSingletonInit() override;

private:
    struct UILoadInfo {
        AsyncUIConfig config;
        Ref<SceneObject> UIObject;
        bool IsLoading = false;
    };
    void Hide(UILoadInfo& info);

    std::map<AsyncUIType, UILoadInfo> uiLoadInfos;
};
