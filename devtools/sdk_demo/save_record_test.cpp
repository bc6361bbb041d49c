#include "devtools/sdk_demo/feature_tests.h"
#include "engine/data/record.h"
#include "engine/ui/input_field.h"

namespace Mistvale::Demo {
namespace {

constexpr const char* key = "Data";

struct SaveData {
    std::string message = "Hello!";
    int num = 0;  // how often it was saved
    static void Fields(auto& field) { field("message", &SaveData::message)("num", &SaveData::num); }
};

}  // namespace

void SaveRecordTest::CreateTest() {
    auto page = TestManager::Instance->CreateTest("Save Record Test");
    auto record = page->AddRow("Message");
    message = record->AddField();
    message->SetText(SaveData().message);
    record->AddButton("Save", [this, record] { Save(record); });
    record->AddButton("Load", [this, record] { Load(record); });
}

Task<> SaveRecordTest::Save(Ref<Row> row) {
    const SaveData data{message->Text(), ++saves};
    const bool isSaved = co_await CloudStorage::Save(MV::Player(), key, ToText(data));
    row->SetContent(isSaved ? "Saved" : "Fail");
}

Task<> SaveRecordTest::Load(Ref<Row> row) {
    const auto loaded = co_await CloudStorage::Load(MV::Player(), key);
    if (loaded.outcome != CloudStorage::Loaded::Outcome::Success) co_return row->SetContent("Nothing to load");
    const auto data = FromText<SaveData>(loaded.data);
    message->SetText(data.message);
    saves = data.num;
    row->SetContent("Save no. " + std::to_string(data.num));
}

}  // namespace Mistvale::Demo
