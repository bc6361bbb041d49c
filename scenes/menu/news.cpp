#include "scenes/menu/news.h"

#include "engine/ui/layout.h"
#include "sdk/publishing/game_notice_canvas.h"

namespace {

constexpr float height = 690;  // of the window onto the pictures

}  // namespace

Ref<PopUp> AddNews(Ui canvas) {
    // It grows with the window, and must cover the edges from the first moment on.
    auto dim = canvas.Dim(0.6f);
    dim.Add<CanvasGroup>();
    auto popUp = dim.Add<PopUp>();
    auto window = dim.Panel("News").Size(1200, 900);
    window.Title(Words("news_title"));
    window.IconButton("close", Look::Danger).Hang(1, 1).At(36, 36).Size(108, 108).OnClick(popUp, &PopUp::Close);

    auto list = window.List({1080, height}).Hang(0.5f, 1).At(0, -130);
    auto notice = window.Add<GameNoticeCanvas>();
    notice->minHeight = notice->maxHeight = height;
    notice->scrollView = list->Get<UiRect>();
    notice->viewPort = list.Box("View").Fill(20, 20, 20, 20);
    notice->content = list->content;
    notice->spinner = list.Picture("icons/retry").Size(120, 120).Object();
    Ui(notice->spinner).Spin(-360);
    notice->noNotice = list.Text(Words("news_none"), 46).Size(900, 200).Hidden().Object();
    dim.Hidden();
    return popUp;
}
