#include "sdk/publishing/game_notice_canvas.h"

#include "engine/base/format.h"
#include "engine/net/web.h"
#include "engine/ui/image_view.h"
#include "engine/ui/layout.h"
#include "sdk/endpoints.h"
#include "sdk/mv.h"
#include "sdk/publishing/media_downloads.h"

using Mistvale::Http;

struct GameNoticeCanvas::GameNoticeResponse {
    int errCode = 0;
    std::string errMsg;
    std::optional<GameNotice> data;
    static void Fields(auto& field) {
        using R = GameNoticeResponse;
        field("errCode", &R::errCode)("errMsg", &R::errMsg)("data", &R::data);
    }
};

Task<> GameNoticeCanvas::Load() {
    auto& platform = Mistvale::MV::Platform();
    std::string url = Format("{0}/game/notice/api/latest?appId={1}&version={2}", Mistvale::Endpoints::Base(),
                             Web::Escape(platform.AppId), Web::Escape(platform.AppVersion));
    auto reply = co_await Http::Get<GameNoticeResponse>(url);
    if (reply.error || !reply.data)
        Log::Warning("[GameNoticeCanvas] Failed to load game notice: " + reply.error.value_or("no answer"));
    else if (reply.data->errCode != 0)
        Log::Warning(Format("[GameNoticeCanvas] Failed to load game notice: {0} - {1}", reply.data->errCode,
                            reply.data->errMsg));
    else
        *notice = reply.data->data;
}

Task<> GameNoticeCanvas::Setup() {
    if (!*notice) co_await Load();
    spinner->SetActive(false);
    noNotice->SetActive(!*notice);
    while (content->Object()->ChildCount() > 0) Destroy(Ref<SceneObject>(content->Object()->Child(0)));
    if (!*notice) co_return;
    std::vector<std::string> images = (*notice)->images;
    for (size_t i = 0; i < images.size(); ++i) {
        auto picture = co_await Mistvale::GetTexture2D(images[i]);
        if (!picture.data) co_return;
        Show(int(i), Sprite::Of(*picture.data));
        UpdateHeight();  // the next picture may take its time, or never come
    }
}

void GameNoticeCanvas::Show(int place, std::shared_ptr<const Sprite> picture) {
    auto object = SceneObject::Create("notice-" + std::to_string(place), Ref<SceneObject>(content->Object()));
    const Margins rim = content->Get<LayoutGroup>()->margins;
    const float width = content->Size().x - rim.left - rim.right;
    object->Add<UiRect>();
    auto room = object->Add<LayoutElement>();
    room->preferredWidth = width;
    room->preferredHeight = width * picture->pixels.y / picture->pixels.x;
    object->Add<ImageView>()->SetSprite(std::move(picture));
}

void GameNoticeCanvas::UpdateHeight() {
    const auto column = content->Get<LayoutGroup>();
    const float inset = viewPort->OffsetMin().y - viewPort->OffsetMax().y;
    const float height = std::max(column->WishedRoom().preferred.y, minHeight - inset);
    content->SetSize({content->Size().x, height});
    column->LayOutNow();
    scrollView->SetSize({scrollView->Size().x, std::clamp(height + inset, minHeight, maxHeight)});
}
