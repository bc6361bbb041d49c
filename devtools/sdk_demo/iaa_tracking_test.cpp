#include "devtools/sdk_demo/feature_tests.h"
#include "sdk/analytics/media_attribution.h"
#include "sdk/analytics/tracking.h"

namespace Mistvale::Demo {

void IaaTrackingTest::CreateTest() {
    using IAA::Tracking;
    auto page = TestManager::Instance->CreateTest("IAA Tracking Test");
    Tracking::Init();
    const Impl::AbstractImplementation& platform = MV::Platform();
    page->AddRow("Channel", platform.MistId.Get());
    page->AddRow("ClickId", platform.ClickId.Get());
    page->AddRow("Aid", platform.Aid.Get());

    const std::pair<const char*, void (*)()> events[] = {{"Register", Tracking::TrackRegister},
                                                         {"In App UV", Tracking::TrackInAppUv},
                                                         {"Key Behaviour", Tracking::TrackKeyBehaviour},
                                                         {"Effective", Tracking::TrackCustomerEffective},
                                                         {"Active", Tracking::TrackActive}};
    auto track = page->AddRow("Track");
    for (const auto& [label, report] : events)
        track->AddButton(label, [track, report = report] {
            report();
            track->SetContent("In the log");
        });
    auto attribution = page->AddRow("Attribution");
    attribution->AddButton("Report", [this, attribution] { Attribute(attribution); });
}

Task<> IaaTrackingTest::Attribute(Ref<Row> row) {
    const bool isHeard = co_await MediaAttribution::Attribution::AutoSetup();
    row->SetContent(isHeard ? "The service thanks the advertisement." : "The service has not heard it.");
}

}  // namespace Mistvale::Demo
