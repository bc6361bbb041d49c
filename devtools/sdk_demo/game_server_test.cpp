#include "devtools/game_server/game_server_web_test.h"
#include "devtools/sdk_demo/feature_tests.h"

namespace Mistvale::Demo {

void GameServerTest::CreateTest() {
    auto page = TestManager::Instance->CreateTest("Game Server");
    auto server = Object()->Add<GameServerWebTest>();
    using Step = Task<> (GameServerWebTest::*)();
    for (const auto& [title, step] : {std::pair<const char*, Step>{"Authenticate", &GameServerWebTest::Authenticate},
                                      {"Connect", &GameServerWebTest::Connect},
                                      {"Create Match", &GameServerWebTest::CreateMatch},
                                      {"Send Message", &GameServerWebTest::SendMatchState}}) {
        auto row = page->AddRow(title);
        row->AddButton("Test", [this, row, server, step = step] { Try(row, ((*server).*step)()); });
    }
    auto news = page->AddRow("News");
    server->onNews = [news](const std::string& text) { news->SetContent(text); };
}

// What went wrong stands in the log as well.
Task<> GameServerTest::Try(Ref<Row> row, Task<> step) {
    try {
        co_await step;
        row->SetContent("Done");
    } catch (const TaskEnded&) {
        throw;
    } catch (const std::exception& error) {
        row->SetContent(error.what());
        throw;
    }
}

}  // namespace Mistvale::Demo
