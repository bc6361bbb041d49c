#include "devtools/sdk_demo/test_manager.h"

#include <stdexcept>

#include "engine/app/application.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/data/record.h"
#include "engine/ui/controls.h"
#include "engine/ui/label.h"
#include "sdk/ads/iaa.h"
#include "sdk/analytics/analytics.h"
#include "sdk/mv.h"
#include "sdk/payments/iap.h"

namespace Mistvale::Demo {

void TestManager::OnStarted() {
    HideMenu();
    StartSdk();
}

Task<> TestManager::StartSdk() {
    co_await MV::Init();
    Analytics::Init();
    IAA::IAA::Init();
    IAP::IAP::Init();
    auto& platform = MV::Platform();
    platform.ReportGameStart();
    platform.IsFromShare.OnEnter(this, [] {
        auto& platform = MV::Platform();
        const std::string query = ToText(platform.FromShareQuery);
        Log::Info("[TestManager] Enter from share event handler. query : " + query);
        platform.ReportEnterFromShare(query);
    });
    const bool isKnown = co_await platform.GetShareCount();
    Log::Info(isKnown ? Format("[TestManager] Got share count: daily={0} lifetime={1}", platform.DailyShareCount,
                               platform.LifeTimeShareCount)
                      : "[TestManager] Failed to get share count.");
    platform.CheckSession([] { Log::Info("[TestManager] CheckSession success"); }, [] { MV::Platform().Login(true); });
    Application::onPaused.Add(this, [](bool isAway) {
        if (isAway) Log::Info("[TestManager] Lifecycle OnHide");
    });
}

Ref<Panel> TestManager::CreateTest(const std::string& title) {
    if (tests.contains(title)) throw std::invalid_argument("There are two pages called " + title);
    auto made = tests[title] = Instantiate(page, testContainer);
    made->Object()->name = title;
    made->title->SetText(title);
    made->Object()->SetActive(false);

    auto entry = Instantiate(menuEntry, menuContainer);
    entry->Object()->name = title;
    entry->Object()->GetInChildren<Label>(SceneObject::Inactive::Included)->SetText(title);
    entry->onClick.Add(this, [this, title] {
        ShowTest(title);
        HideMenu();
    });
    return made;
}

void TestManager::ShowTest(const std::string& title) {
    auto next = tests.at(title);
    if (currentTest) currentTest->Object()->SetActive(false);
    currentTest = next;
    currentTest->Object()->SetActive(true);
}

void TestManager::OnMenuButtonClick() { menu->SetActive(!menu->IsActive()); }
void TestManager::HideMenu() { menu->SetActive(false); }

}  // namespace Mistvale::Demo
