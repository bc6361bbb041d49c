#include "scenes/menu/news.h"

#include "scenes/kit/window.h"
#include "sdk/publishing/game_notice_canvas.h"

namespace {

constexpr float height = 690;  // of the window onto the pictures

}  // namespace

Ref<PopUp> AddNews(Ui canvas) {
    auto [window, popUp] = AddPopUp(canvas, "News", {1200, 900});
    window.Title(Words("news_title"));

    auto list = window.List({1080, height}).Hang(0.5f, 1).At(0, -130);
    auto notice = window.Add<GameNoticeCanvas>();
    notice->minHeight = notice->maxHeight = height;
    notice->scrollView = list->Get<UiRect>();
    notice->viewPort = list.Box("View").Fill(20, 20, 20, 20);
    notice->content = list->content;
    notice->spinner = list.Picture("icons/retry").Size(120, 120).Object();
    Ui(notice->spinner).Spin(-360);
    notice->noNotice = list.Text(Words("news_none"), 46).Size(900, 200).Hidden().Object();
    return popUp;
}
