#include "scenes/devtools/sdk_demo_scene.h"

#include "devtools/debug_canvas/custom_ad_placeholder.h"
#include "devtools/debugging_ui.h"
#include "devtools/sdk_demo/feature_tests.h"
#include "devtools/sdk_demo/image_modal.h"
#include "devtools/sdk_demo/modal.h"
#include "engine/draw/camera.h"
#include "engine/ui/layout.h"
#include "scenes/devtools/debugging_screen.h"
#include "scenes/kit/ui.h"
#include "scenes/menu/news.h"
#include "scenes/menu/overlays.h"
#include "scenes/shell/toasts.h"
#include "scenes/store/payment_window.h"
#include "scenes/store/video_window.h"
#include "sdk/host/mini_game_safe_area.h"
#include "sdk/host/sidebar_guide.h"

using namespace Mistvale;
using namespace Mistvale::Demo;
using DebugCanvas::CustomAdPlaceholder;

namespace {

constexpr Vec2 sheet{2040, 900}, line{1900, 100}, menuCell{474, 104};

Made<ImageView> AddSheet(Ui parent, const char* name) {
    return parent.Panel(name).Hang(0.5f, 0).At(0, 30).Size(sheet.x, sheet.y);
}

Made<Label> AddLine(Ui row, float size) { return row.Text("", size).Align(0).Shrink(16).Printed(); }

Ref<Row> MakeRow() {
    constexpr float titleWidth = 380, left = 30;
    auto object = SceneObject::CreateTemplate("Row");
    object->Add<UiRect>()->SetSize(line);
    auto plate = Ui(object).Panel("Plate", Look::Card).Fill().Untouchable();
    auto row = object->Add<Row>();
    row->title = AddLine(plate, 42).Hang(0, 0.5f).At(left, 4).Size(titleWidth, 80);
    row->nextControl = left + titleWidth + 20;
    row->content = AddLine(Ui(object), 38).Fill(row->nextControl, 12, left, 6);
    row->button = Ui(object).Button(" ", Look::Secondary).Hang(0, 0.5f).At(0, 3).Size(230, 78).Hidden();
    row->field = Ui(object).Input("WELCOME").Hang(0, 0.5f).At(0, 3).Size(420, 78).Hidden();
    return row;
}

Ref<Panel> MakePage() {
    auto object = SceneObject::CreateTemplate("Page");
    object->Add<UiRect>()->Stretch();
    auto plate = AddSheet(Ui(object), "Sheet");
    auto page = object->Add<Panel>();
    page->title = plate.Title("");
    page->layout = plate.List({1960, 736}).Hang(0.5f, 0).At(0, 40)->content->Object();
    page->row = MakeRow();
    return page;
}

void AddMenu(Ui screen, Ref<TestManager> manager) {
    auto menu = AddSheet(screen, "Menu");
    menu.Title("SDK");
    manager->menu = menu.Object();
    auto entries = menu.Box("Entries").Fill(40, 40, 40, 140);
    manager->menuContainer = entries.Object();
    auto grid = entries.Add<GridLayout>();
    grid->cell = menuCell;
    grid->spacing = {16, 16};
    auto entry = SceneObject::CreateTemplate("Entry");
    manager->menuEntry = Ui(entry).Button(" ", Look::Secondary).Size(menuCell.x, menuCell.y);
    screen.Button("Menu", Look::Primary)
        .Hang(0, 1)
        .At(60, -24)
        .Size(300, 116)
        .OnClick(manager, &TestManager::OnMenuButtonClick);
}

Ref<TestManager> AddManager() {
    Ui screen = Ui::Screen("Demo");
    auto background = screen.Picture("screens/road").Fill();
    background->SetAspect(ImageView::Aspect::Cover);
    auto manager = screen.Add<TestManager>();
    manager->testContainer = screen.Box("Pages").Fill().Object();
    manager->page = MakePage();
    AddMenu(screen, manager);
    return manager;
}

void AddImageModal() {
    Ui screen = Ui::Screen("Picture", Sheet::Announcement);
    auto modal = screen.Add<ImageModal>();
    ImageModal::Instance = modal;
    screen.Dim().Add<::Button>()->onClick.Add(modal, &ImageModal::Hide);
    modal->image = screen.Picture("ui/white").Untouchable();
    screen.Object()->SetActive(false);
}

void AddModal() {
    Ui screen = Ui::Screen("Message", Sheet::Announcement);
    auto modal = Modal::Instance = screen.Add<Modal>();
    screen.Dim();
    auto window = screen.Panel("Window").Size(1100, 480);
    modal->title = window.Title("");
    modal->message = window.Text("", 46).At(0, 20).Size(1000, 120);
    window.Button("OK", Look::Primary).Hang(0.5f, 0).At(0, 44).Size(400, 126).OnClick(modal, &Modal::Hide).LeadsOut();
    screen.Object()->SetActive(false);
}

// Where the game's own advertisements would stand.
std::vector<Ref<CustomAdPlaceholder>> AddAdPlaces() {
    Ui screen = Ui::Screen("Ad places");
    std::vector<Ref<CustomAdPlaceholder>> places;
    for (const Vec2 corner : {Vec2{1900, -500}, Vec2{1300, -780}, Vec2{0, -470}}) {
        places.push_back(screen.Box("Place").Hang(0, 1).At(corner.x, corner.y).Add<CustomAdPlaceholder>());
        places.back()->configIdx = places.size() - 1;
    }
    return places;
}

Ref<SidebarGuide> AddSidebarGuide() {
    Ui screen = Ui::Screen("Sidebar guide", Sheet::Announcement);
    auto guide = screen.Add<SidebarGuide>();
    guide->gotoSidebar = true;
    guide->onClose.Add(guide, [guide] { guide->Object()->SetActive(false); });
    auto room = screen.Box("Room").Fill();
    room.Add<Feedback::MiniGameSafeArea>();
    auto window = room.Panel("Window").Size(1000, 480);
    guide->gameNameText = window.Title("");
    guide->gameIcon = Sprite::Find("icons/castle");
    guide->gameIconImage = window.Picture("ui/white").Hang(0, 1).At(40, 60).Size(130, 130);
    window.Text("The sidebar brings you back to the game.", 46).At(0, 20).Size(900, 120);
    const auto add = [&](const char* words, void (SidebarGuide::*action)()) {
        auto button = window.Button(words, Look::Primary).Hang(0.5f, 0).At(0, 44).Size(460, 126);
        return button.OnClick(guide, action).Object();
    };
    guide->gotoSidebarButton = add("To the sidebar", &SidebarGuide::NavigateToSidebar);
    guide->gotItButton = add("Got it", &SidebarGuide::Close);
    screen.Object()->SetActive(false);
    return guide;
}

// In the order of the menu.
template <class... Tests>
void AddTests(const Ref<SceneObject>& object) {
    (object->Add<Tests>(), ...);
}

}  // namespace

void BuildSdkDemo() {
    SceneObject::Create("Camera")->Add<Camera>()->Object()->tag = "MainCamera";
    AddToasts();
    AddSdkOverlay();
    AddPayments();
    AddVideos();
    const auto debugging = AddDebuggingScreen();
    AddManager();
    Ui::Screen("Debugging", Sheet::Toasts)
        .Button("Debug", Look::Danger)
        .Hang(1, 1)
        .At(-60, -24)
        .Size(300, 116)
        .OnClick(debugging, &DebuggingUI::ToggleShowHide);
    AddImageModal();
    AddModal();
    auto tests = SceneObject::Create("Tests");
    AddTests<SystemInfoTest, CloudStorageTest, SaveRecordTest, NetworkDateTimeTest, RemoteConfigTest, ABTest, HttpTest,
             DownloadsTest, AddressableAssetTest, AnalyticsTest, GravityEngineTest, IaaTest, IaaTrackingTest, IapTest,
             IapTrackingTest, OrderTest, RedeemTest, NoticeTest, RankingTest, SubscribeMessageTest, HostWidgetsTest,
             GameServerTest, MiscTest>(tests);
    tests->Get<IaaTest>()->customAds = AddAdPlaces();
    tests->Get<HostWidgetsTest>()->guide = AddSidebarGuide();
    tests->Get<NoticeTest>()->news = AddNews(Ui::Screen("News", Sheet::Tools));
}
