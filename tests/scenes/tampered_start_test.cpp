// A device whose preferences somebody has changed, and a service that answers nonsense: the game starts, and whatever
// the player asks for comes to an end.
//
// ROUNDS tells how often, and FIRST_ROUND the number to begin with.
#include <httplib.h>
#include <sqlite3.h>

#include "engine/net/web.h"
#include "engine/ui/label.h"
#include "home/retention/leaderboard/global_leaderboard_panel.h"
#include "home/store/iap/mv_iap_controller.h"
#include "home/store/platform/live_cdk_controller.h"
#include "sdk/http_sign.h"
#include "sdk/payments/test_payment.h"
#include "sdk/publishing/game_notice_canvas.h"
#include "sdk/secrets.h"
#include "service/whole_body.h"
#include "tests/scenes/setting.h"
#include "tests/scenes/started_game.h"
#include "tests/scenes/tamperer.h"
#include "ui/panel_controller.h"
#include "ui/pop_up.h"

using Mistvale::HttpSign;
using Mistvale::IAP::TestPayment;

namespace {

// Stands between the game and its service, and changes what that answers, but for the saves: those are signed.
class Liar {
public:
    explicit Liar(std::string service) : service(std::move(service)) {
        const httplib::Server::Handler answer = [this](const auto& request, auto& reply) { Answer(request, reply); };
        server.Get(".*", answer);
        server.Post(".*", WithWholeBody(answer));
        server.Put(".*", WithWholeBody(answer));
        address = "http://127.0.0.1:" + std::to_string(server.bind_to_any_port("127.0.0.1"));
        thread = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running()) std::this_thread::yield();
    }
    ~Liar() {
        server.stop();
        thread.join();
    }
    void Begin(int round) {
        const std::lock_guard lock(mutex);
        tamperer.emplace(round, 4 << round % 4);
        constexpr const char* dates[] = {"", "Fri, 31 Dec 9999 23:59:59 GMT", "Mon, 01 Jan 0001 00:00:00 GMT"};
        date = dates[round % 3];
    }

    std::string address;

private:
    void Answer(const httplib::Request& request, httplib::Response& reply) {
        httplib::Request asked = request;
        asked.path = asked.target;
        for (const char* header : {"Accept-Encoding", "Content-Encoding", "Content-Length"})
            asked.headers.erase(header);
        const auto truth = httplib::Client(service).send(asked);
        if (!truth) return void(reply.status = 502);
        const bool isConfig = request.path.starts_with("/RemoteConfig");
        std::string text = isConfig ? ReadResource("config/remote_config.json").value() : truth->body;
        const std::lock_guard lock(mutex);
        if (!request.path.starts_with("/storage")) tamperer->Change(text);
        reply.status = isConfig ? 200 : truth->status;
        reply.set_header("Date", date.empty() ? truth->get_header_value("Date") : date);
        reply.set_content(text, "application/json");
        if (!truth->has_header(HttpSign::HeaderSignature)) return;
        const int64_t now = HttpSign::Now();
        reply.set_header(HttpSign::HeaderTimestamp, std::to_string(now));
        reply.set_header(HttpSign::HeaderSignature,
                         HttpSign::GetSignature({{"", text}}, now, "", Mistvale::Secret("payments", 64)));
    }

    const std::string service;
    httplib::Server server;
    std::thread thread;
    std::mutex mutex;
    std::optional<Tamperer> tamperer;
    std::string date;
};

class TamperedStart : public StartScreen {
protected:
    ~TamperedStart() override { TakeErrors(); }  // they tell what was damaged

    template <class Round>
    static void PlayRounds(Round play) {
        const int first = Setting("FIRST_ROUND", 0);
        for (int round = first; round < first + Setting("ROUNDS", 3); ++round) {
            SCOPED_TRACE(round);
            Web::Finish(1);
            Frame::Reset();
            Preferences::CloseDevice();
            RestartProcess();
            play(round);
        }
    }
    static void TamperWithPreferences(int round) {
        std::vector<std::string> keys;
        const auto take = [](void* list, int, char** columns, char**) {
            static_cast<std::vector<std::string>*>(list)->emplace_back(columns[0]);
            return 0;
        };
        sqlite3* file = nullptr;
        sqlite3_open((Paths::UserData() / "preferences.db").c_str(), &file);
        sqlite3_exec(file, "SELECT key FROM preferences", take, &keys, nullptr);
        sqlite3_close(file);
        EXPECT_GT(keys.size(), 50u);
        Tamperer tamperer(round, 4 << round % 4);
        Preferences& device = Preferences::Device();
        for (const std::string& key : keys) {
            int number = device.GetInt(key, 1);
            std::string text = device.GetString(key);
            const bool isNumber = number == device.GetInt(key, 2);
            isNumber ? tamperer.Change(number) : tamperer.Change(text);
            isNumber ? device.SetInt(key, number) : device.SetString(key, text);
        }
        Preferences::CloseDevice();
    }

    static void LookAtRanking() {
        MenuPanel::Instance->OpenGlobalLeaderboard();
        const auto ranking = PanelController::Instance()->GetPanel<GlobalLeaderboardPanel>();
        EXPECT_TRUE(PlayUntil([&] { return !ranking->loadingParent->IsActive(); }));
        Settle();
        PanelController::Instance()->SetActivePanels({typeid(MenuPanel)});
    }
    static void LookAtNews() {
        const auto news = SceneObject::FindAll<GameNoticeCanvas>(SceneObject::Inactive::Included).at(0);
        const auto window = news->GetInParents<PopUp>();
        window->Open();
        EXPECT_TRUE(PlayUntil([&] { return !news->spinner->IsActive(); }));
        Settle();
        window->Close();
    }
    static void TryCode() {
        bool isOver = false;
        LiveCDKController::Instance()->ReceiveReward("WELCOME", [&](bool) { isOver = true; });
        EXPECT_TRUE(PlayUntil([&] { return isOver; }));
    }
    static void Buy() {
        bool isOver = false;
        MVIAPController::Instance()->Purchase("ravelok.resources.pack", true, [&](bool) { isOver = true; });
        PlayUntil([&] { return isOver || SceneObject::Find<TestPayment>(); });
        if (auto payment = SceneObject::Find<TestPayment>()) payment->Confirm();
        EXPECT_TRUE(PlayUntil([&] {
            const auto payment = SceneObject::Find<TestPayment>();
            if (payment && payment->trouble->Object()->IsActive()) payment->Cancel();
            Application::RunFrames(1, 0.05);
            return isOver;
        }));
    }
};

TEST_F(TamperedStart, LeadsToTheMenuWhateverTheDeviceRemembers) {
    ASSERT_TRUE(PlayToMenu());
    PlayRounds([](int round) {
        TamperWithPreferences(round);
        Scene::Load("BootScene");
        Play(0.1);
        EXPECT_TRUE(PlayToMenu());
    });
}

TEST_F(TamperedStart, LeadsToTheMenuWhateverTheServiceAnswers) {
    Liar liar(Mistvale::Endpoints::Base());
    PlayRounds([&](int round) {
        liar.Begin(round);
        Mistvale::Endpoints::SetBase(liar.address);
        Scene::Load("BootScene");
        Play(0.1);
        ASSERT_TRUE(ComeFar() && PlayToMenu());
        for (const auto& ask : {LookAtRanking, LookAtNews, TryCode, Buy}) ask();
    });
}

}  // namespace
