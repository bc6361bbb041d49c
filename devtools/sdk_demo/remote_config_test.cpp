#include "sdk/remote_config.h"

#include "devtools/sdk_demo/feature_tests.h"

namespace Mistvale::Demo {
namespace {

void ShowSettings(Panel& page) {
    const RemoteConfig& config = RemoteConfig::Instance();
    page.AddRow("CdnUrl", config.CdnUrl());
    for (const auto& setting : config.customData) page.AddRow(setting.key, setting.value);
    const Json all = ToJson(config);
    for (const auto& [name, value] : all.As<Json::Object>())
        if (!value.Is<Json::Object>() && !value.Is<Json::Array>()) page.AddRow(name, value.Text());
}

}  // namespace

void RemoteConfigTest::CreateTest() {
    auto page = TestManager::Instance->CreateTest("Remote Config Test");
    auto load = page->AddRow("Load");
    load->AddButton("Test", [this, page, load] { Load(page, load); });
    ShowSettings(*page);
}

Task<> RemoteConfigTest::Load(Ref<Panel> page, Ref<Row> row) {
    const bool isLoaded = co_await RemoteConfig::Instance().Load();
    row->SetContent(isLoaded ? "These are the service's." : "The service has none: these are built in.");
    page->RemoveRowsBelow(row);
    ShowSettings(*page);
}

}  // namespace Mistvale::Demo
