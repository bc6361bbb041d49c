#include "sdk/network_date_time.h"

#include "devtools/sdk_demo/feature_tests.h"

namespace Mistvale::Demo {
namespace {

constexpr const char* form = "MM/dd/yyyy HH:mm:ss";

}  // namespace

void NetworkDateTimeTest::CreateTest() {
    auto page = TestManager::Instance->CreateTest("NetworkDateTimeTest");
    now = page->AddRow("DateTime Now");
    utcNow = page->AddRow("DateTime UtcNow");
}

// Only while somebody looks: without a date from the service, each question is a line in the log.
void NetworkDateTimeTest::OnFrame() {
    if (!now || !now->Object()->IsActiveInHierarchy()) return;
    now->SetContent(NetworkDateTime::Now().Text(form));
    utcNow->SetContent(NetworkDateTime::UtcNow().Text(form));
}

}  // namespace Mistvale::Demo
