#include "devtools/sdk_demo/feature_tests.h"
#include "engine/data/record.h"

namespace Mistvale::Demo {
namespace {

constexpr const char* key = "Test";

}  // namespace

void CloudStorageTest::CreateTest() {
    auto page = TestManager::Instance->CreateTest("Cloud Storage Test");
    auto save = page->AddRow("Save"), load = page->AddRow("Load");
    save->AddButton("Test", [this, save] { Save(save); });
    load->AddButton("Test", [this, load] { Load(load); });
}

Task<> CloudStorageTest::Save(Ref<Row> row) {
    ++data.count;
    const std::string text = ToText(data);
    const bool isSaved = co_await CloudStorage::Save(MV::Player(), key, text);
    row->SetContent(isSaved ? text : "Fail");
}

Task<> CloudStorageTest::Load(Ref<Row> row) {
    using Outcome = CloudStorage::Loaded::Outcome;
    const CloudStorage::Loaded loaded = co_await CloudStorage::Load(MV::Player(), key);
    if (loaded.outcome == Outcome::NoData) co_return row->SetContent("Nothing is stored yet.");
    if (loaded.outcome != Outcome::Success) co_return row->SetContent("Fail");
    try {
        data = FromText<Record>(loaded.data);
        row->SetContent(loaded.data);
    } catch (const JsonError&) {
        row->SetContent("Unreadable: " + loaded.data);
    }
}

}  // namespace Mistvale::Demo
