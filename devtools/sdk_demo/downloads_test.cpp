#include "devtools/sdk_demo/feature_tests.h"
#include "devtools/sdk_demo/image_modal.h"
#include "engine/base/format.h"
#include "engine/draw/sprite.h"
#include "sdk/endpoints.h"
#include "sdk/publishing/loading_overlay.h"
#include "sdk/publishing/media_downloads.h"

namespace Mistvale::Demo {

void DownloadsTest::CreateTest() {
    auto page = TestManager::Instance->CreateTest("Downloads Test");
    auto texture = page->AddRow("Texture"), sound = page->AddRow("Audio Clip"), missing = page->AddRow("Missing File");
    texture->AddButton("Load", [this, texture] { LoadTexture(texture, "/news/news_race.png"); });
    sound->AddButton("Load", [this, sound] { LoadSound(sound); });
    sound->AddButton("Stop", [this] { voice.Stop(); });
    missing->AddButton("Load", [this, missing] { LoadTexture(missing, "/news/nothing.png"); });
}

Task<> DownloadsTest::LoadTexture(Ref<Row> row, std::string path) {
    LoadingUI::ShowLoading();
    const auto reply = co_await GetTexture2D(Endpoints::Base() + path);
    LoadingUI::HideLoading();
    if (reply.error) co_return row->SetContent(*reply.error);
    const Vec2 size = (*reply.data)->Size();
    row->SetContent(Format("{0} * {1}", size.x, size.y));
    ImageModal::Instance->Show(Sprite::Of(*reply.data));
}

Task<> DownloadsTest::LoadSound(Ref<Row> row) {
    LoadingUI::ShowLoading();
    const auto reply = co_await GetAudioClip(Endpoints::Base() + "/test/audioclip");
    LoadingUI::HideLoading();
    if (reply.error) co_return row->SetContent(*reply.error);
    row->SetContent(Format("{0:F1} seconds", (*reply.data)->Length()));
    voice.SetClip(*reply.data);
    voice.Play();
}

}  // namespace Mistvale::Demo
