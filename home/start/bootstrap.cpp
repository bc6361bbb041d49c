#include "home/start/bootstrap.h"

#include "core/save/game_data_manager.h"
#include "engine/app/application.h"
#include "engine/base/log.h"
#include "engine/data/preferences.h"
#include "engine/draw/rehearsal.h"
#include "engine/object/scene.h"
#include "home/start/mv_ab_test_controller.h"
#include "sdk/ads/iaa.h"
#include "sdk/analytics/analytics.h"
#include "sdk/host/feed.h"
#include "sdk/mv.h"
#include "sdk/payments/iap.h"
#include "ui/loading_screen.h"
#include "ui/vibrations_controller.h"

using namespace Mistvale;

namespace {

constexpr const char* firstEnterKey = "FirstEnterGame";
constexpr double longestRehearsal = 3;  // seconds

}  // namespace

void Bootstrap::OnWoken() { VibrationsController::useVibration = Preferences::Device().GetInt("Vibration", 1) == 1; }

void Bootstrap::BootGame() {
    // An impatient finger must not start a second boot beside the first.
    if (!isBooting && !startedLoading) Boot();
}

Task<> Bootstrap::Boot() {
    isBooting = true;
    if (bootButton) bootButton->SetActive(false);
    if (dataUnsecurityPanel) dataUnsecurityPanel->SetActive(false);
    ui->ShowConnecting();
    try {
        co_await MV::Init();
        Analytics::Init();
        IAA::IAA::Init();
        IAP::IAP::Init();
        VibrationsController::platform = [](bool isLong) {
            if (!MV::IsInitialized()) return;
            isLong ? MV::Platform().VibrateLong() : MV::Platform().VibrateShort();
        };
        Ref<GameDataManager> saves = GameDataManager::Instance();
        saves->player = MV::Player();
        co_await saves->Init();
        if (!saves->CloudDataLoaded()) {
            ShowFailure(bootButton);
        } else if (!saves->CloudDataSecurity()) {
            ShowFailure(dataUnsecurityPanel);
        } else {
            co_await MVABTestController::Instance()->Init();
            startedLoading = true;
            ui->ShowLoading();
            Start(LoadScene());
        }
    } catch (const std::exception& e) {
        Log::Error(std::string("The game can't start: ") + e.what());
        ShowFailure(bootButton);
    }
    isBooting = false;
}

void Bootstrap::ShowFailure(Ref<SceneObject> wayOut) {
    ui->ShowReconnect();
    if (wayOut) wayOut->SetActive(true);
}

Routine Bootstrap::LoadScene() {
    co_await Seconds(0.5);
    co_await EndOfFrame();
    auto loading = Scene::Load(nextSceneBuildIndex);
    loading->isActivationAllowed = false;
    while (loading->progress < 0.9f) {
        ui->UpdateRealProgress01(loading->progress / 0.9f);
        co_await NextFrame();
    }
    ui->StartFakeFinish();
    // No frame of the battle waits for the driver then. But nobody waits here for a driver that takes too long.
    const double latest = Time::UnscaledNow() + longestRehearsal;
    co_await Until([latest] { return Rehearsal::AreOver() || Time::UnscaledNow() >= latest; });
    ui->UpdateProgress01(1);
    // From here on the cover speaks: a first battle takes a moment to be built behind it.
    ui->HideText();
    if (auto cover = LoadingScreen::Instance()) cover->ShowLoadingText();
    RequestFeedSubscribe();
    loading->isActivationAllowed = true;
}

// Not on the very first day: nobody wants reminders of a game they don't know yet.
void Bootstrap::RequestFeedSubscribe() {
    Preferences& device = Preferences::Device();
    if (device.GetInt(firstEnterKey) == 0) return device.SetInt(firstEnterKey, 1);
    Feed::Renew(MV::Platform());
}

void Bootstrap::ClearGameData() { GameDataManager::Instance()->ClearCloudData(); }
void Bootstrap::RestartGame() { Application::Quit(); }
void Bootstrap::Feedback() { MV::Platform().OpenCustomerService(2); }
