#include "devtools/debugging_ui.h"

#include "devtools/test_order.h"
#include "engine/ui/input_field.h"
#include "sdk/ads/iaa.h"
#include "sdk/analytics/tracking.h"
#include "sdk/debugging_features.h"

using Mistvale::DebuggingFeatures;
using Mistvale::IAA::IAA;

void DebuggingUI::ToggleShowHide() {
    container->SetActive(!container->IsActive());
    Refresh();
}

void DebuggingUI::DebugIaaTracking() { DebuggingFeatures::DebugIaaTracking(mistId->Text()); }
void DebuggingUI::TestTrackingOrder() { Mistvale::IAP::Tracking::TrackOrder(TestOrder()); }
void DebuggingUI::ClearData() { DebuggingFeatures::ClearData(); }

void DebuggingUI::FakeAd() {
    IAA::EnableDebugging(!*IAA::IsDebugging);
    Refresh();
}

void DebuggingUI::Refresh() { fakeAdState->SetText(*IAA::IsDebugging ? "Fake ads: On" : "Fake ads: Off"); }
