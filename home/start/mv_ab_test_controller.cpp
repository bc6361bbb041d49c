#include "home/start/mv_ab_test_controller.h"

#include "sdk/analytics/analytics.h"
#include "sdk/mv.h"

Task<> MVABTestController::Init() {
    if (ABGroupKeys.empty()) co_return;
    auto& platform = Mistvale::MV::Platform();
    platform.LoadABGroup(ABGroupKeys);
    for (const std::string& key : ABGroupKeys) ABGroups[key] = co_await platform.GetABTest(key);
}

int MVABTestController::GetStarterPackNeedShow() const {
    auto known = ABGroups.find(StarterPackKey);
    const int group = known == ABGroups.end() ? 0 : known->second;
    const char* letter = group == StarterPackGroup ? "B" : "A";
    Mistvale::Analytics::UpdateGravitySuperProperties("first_pack_abTest", letter);
    if (known != ABGroups.end()) Mistvale::GravityEngine::Gravity::UserAttributeSet({{"first_pack_abTest", letter}});
    return group;
}
