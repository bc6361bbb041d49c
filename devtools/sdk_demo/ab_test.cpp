#include "devtools/sdk_demo/feature_tests.h"
#include "home/start/mv_ab_test_controller.h"

namespace Mistvale::Demo {

void ABTest::CreateTest() { ShowGroups(TestManager::Instance->CreateTest("ABTest")); }

// One that the game asks for, two that nobody runs, and one of them again.
Task<> ABTest::ShowGroups(Ref<Panel> page) {
    const std::vector<std::string> keys{MVABTestController::StarterPackKey, "ABGroup1", "ABGroup2", "ABGroup1"};
    co_await MV::Platform().LoadABGroup(keys);
    for (const std::string& key : keys) {
        const int group = co_await MV::Platform().GetABTest(key);
        page->AddRow(key, std::to_string(group));
    }
}

}  // namespace Mistvale::Demo
