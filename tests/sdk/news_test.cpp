// What the SDK shows while it waits, and the makers' news.
#include <fstream>

#include "engine/draw/image.h"
#include "engine/ui/image_view.h"
#include "engine/ui/layout.h"
#include "engine/ui/ui_rect.h"
#include "sdk/loading_utils.h"
#include "sdk/mv.h"
#include "sdk/publishing/game_notice_canvas.h"
#include "sdk/publishing/media_downloads.h"
#include "tests/sdk/service.h"

using namespace Mistvale;

namespace {

class News : public ServiceTest {
protected:
    News() {
        auto init = []() -> Task<int> {
            co_await MV::Init();
            co_return 0;
        };
        Await(init());
    }

    std::string StorePicture(int width, int height) {
        std::string name = std::to_string(width) + "x" + std::to_string(height);
        auto file = folder / name;
        Image(width, height, {255, 0, 0, 255}).SavePng(file);
        std::ifstream stream(file, std::ios::binary);
        std::string url = Endpoints::Storage() + "/" + name, bytes{std::istreambuf_iterator<char>(stream), {}};
        Await(Http::Put<std::string>(url, {}, bytes, {.gzip = false}));
        return url;
    }
    static Ref<UiRect> Box(const char* name, Ref<SceneObject> parent, Vec2 size) {
        auto box = SceneObject::Create(name, parent)->Add<UiRect>();
        box->SetSize(size);
        return box;
    }
    // A column 800 wide with 20 of rim above and below it.
    static Ref<GameNoticeCanvas> OpenPanel() {
        auto panel = SceneObject::Create("News");
        panel->SetActive(false);
        auto notice = panel->Add<GameNoticeCanvas>();
        notice->scrollView = Box("Scroll view", panel, {800, 500});
        notice->viewPort = Box("View", notice->scrollView->Object(), {});
        notice->viewPort->Stretch(0, 20, 0, 20);
        notice->content = Box("Content", notice->viewPort->Object(), {800, 100});
        notice->content->Object()->Add<LineLayout>()->direction = LineLayout::Direction::Column;
        notice->spinner = SceneObject::Create("Spinner", panel);
        notice->noNotice = SceneObject::Create("Nothing", panel);
        panel->SetActive(true);
        return notice;
    }
    template <class Condition>
    static void Wait(Condition isOver) {
        for (int i = 0; i < 3000 && !isOver(); ++i) {
            Frames(1, 0.001);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
};

TEST_F(News, ShowTheirPicturesInAColumn) {
    GameNoticeCanvas::GameNotice news{{StorePicture(100, 50), StorePicture(100, 200), StorePicture(50, 50)}, {}};
    Await(Http::Put<std::string>(Endpoints::Storage() + "/news", {}, ToText(news)));
    auto panel = OpenPanel();
    Wait([&] { return panel->content->Object()->ChildCount() == 3; });
    ASSERT_EQ(panel->content->Object()->ChildCount(), 3);
    EXPECT_EQ(panel->content->Object()->Child(1)->Get<UiRect>()->Size(), Vec2(800, 1600));
    const auto top = [&](int i) { return panel->content->Object()->Child(i)->Get<UiRect>()->WorldCorners()[1].y; };
    EXPECT_EQ(top(0) - top(1), 400) << "none lies on another";
    EXPECT_EQ(panel->content->Size().y, 2800);
    EXPECT_EQ(panel->content->Object()->Child(1)->Get<UiRect>()->AnchoredPosition().y, -400 - 800) << "below the first";
    EXPECT_EQ(panel->scrollView->Size().y, 1200);
    EXPECT_FALSE(panel->noNotice->IsActive());
}

// One picture stood small above an empty window until the next one had come.
TEST_F(News, HaveTheirSizeThoughTheNextNeverComes) {
    GameNoticeCanvas::GameNotice news{{StorePicture(100, 50), Endpoints::Storage() + "/missing"}, {}};
    Await(Http::Put<std::string>(Endpoints::Storage() + "/news", {}, ToText(news)));
    auto panel = OpenPanel();
    Wait([&] { return panel->content->Object()->ChildCount() == 1; });
    ASSERT_EQ(panel->content->Object()->ChildCount(), 1);
    EXPECT_EQ(panel->content->Object()->Child(0)->Get<UiRect>()->Size(), Vec2(800, 400));
}

TEST_F(News, AreAskedForAgainUntilThereAreSome) {
    auto panel = OpenPanel();
    Wait([&] { return !panel->spinner->IsActive(); });
    EXPECT_TRUE(panel->noNotice->IsActive());
    GameNoticeCanvas::GameNotice news{{StorePicture(100, 20)}, {}};
    Await(Http::Put<std::string>(Endpoints::Storage() + "/news", {}, ToText(news)));
    panel = OpenPanel();
    Wait([&] { return panel->content->Object()->ChildCount() == 1; });
    EXPECT_EQ(panel->content->Size().y, 360) << "never lower than the window";
    EXPECT_EQ(panel->scrollView->Size().y, 400);
}

TEST_F(News, WhatIsNoPictureIsAnError) {
    Await(Http::Put<std::string>(Endpoints::Storage() + "/text", {}, "no picture"));
    EXPECT_TRUE(Await(GetTexture2D(Endpoints::Storage() + "/text")).error);
    EXPECT_TRUE(Await(GetTexture2D(Endpoints::Storage() + "/missing")).error->starts_with("404"));
}

TEST_F(News, ABarOfUnknownLengthEndsWhenTheWorkIsDone) {
    float shown = 0;
    auto show = [&](float share) { shown = share; };
    LoadingUtils::StartLoading(show);
    Frames(60, 0.05);
    EXPECT_NEAR(shown, 0.6f, 0.02f);
    Frames(240, 0.05);
    EXPECT_NEAR(shown, 0.95f, 0.01f);
    LoadingUtils::FinishLoading(show);
    Frames(5, 0.05);
    EXPECT_LT(shown, 1);
    Frames(7, 0.05);
    EXPECT_EQ(shown, 1);
}

}  // namespace
