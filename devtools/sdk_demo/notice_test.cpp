#include "devtools/sdk_demo/feature_tests.h"
#include "sdk/publishing/game_notice_canvas.h"
#include "ui/pop_up.h"

namespace Mistvale::Demo {

void NoticeTest::CreateTest() {
    auto row = TestManager::Instance->CreateTest("Notice Test")->AddRow("Game Notice");
    row->AddButton("Load", [this, row] { Load(row); });
    row->AddButton("Show", [this] { news->Open(); });
}

Task<> NoticeTest::Load(Ref<Row> row) {
    co_await GameNoticeCanvas::Load();
    const auto& notice = GameNoticeCanvas::Notice();
    row->SetContent(notice ? std::to_string(notice->images.size()) + " pictures" : "There is none.");
}

}  // namespace Mistvale::Demo
