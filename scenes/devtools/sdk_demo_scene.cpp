#include "scenes/devtools/sdk_demo_scene.h"

#include "devtools/sdk_demo/feature_tests.h"
#include "engine/draw/camera.h"
#include "engine/object/scene.h"
#include "engine/ui/layout.h"
#include "scenes/kit/ui.h"
#include "scenes/menu/news.h"
#include "scenes/menu/overlays.h"
#include "scenes/shell/toasts.h"
#include "scenes/store/payment_window.h"
#include "scenes/store/video_window.h"

using namespace Mistvale::Demo;

namespace {

constexpr Vec2 sheet{2040, 900}, line{1900, 100};

Made<ImageView> AddSheet(Ui parent, const char* name) {
    return parent.Panel(name).Hang(0.5f, 0).At(0, 30).Size(sheet.x, sheet.y);
}

Ref<Row> MakeRow() {
    constexpr float titleWidth = 380, left = 30;
    auto object = SceneObject::CreateTemplate("Row");
    object->Add<UiRect>()->SetSize(line);
    auto plate = Ui(object).Panel("Plate", Look::Card).Fill().Untouchable();
    auto row = object->Add<Row>();
    row->title = plate.Text("", 42).Hang(0, 0.5f).At(left, 4).Size(titleWidth, 80).Align(0).Shrink(20);
    row->nextControl = left + titleWidth + 20;
    row->content = Ui(object).Text("", 38).Fill(row->nextControl, 12, left, 6).Align(0).Shrink(20);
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
    grid->cell = {640, 150};
    grid->spacing = {20, 20};
    auto entry = SceneObject::CreateTemplate("Entry");
    manager->menuEntry = Ui(entry).Button(" ", Look::Secondary).Size(640, 150);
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

// In the order of the menu.
template <class... Tests>
void AddTests(const Ref<SceneObject>& object) {
    (object->Add<Tests>(), ...);
}

void BuildSdkDemo() {
    SceneObject::Create("Camera")->Add<Camera>()->Object()->tag = "MainCamera";
    AddToasts();
    AddSdkOverlay();
    AddPayments();
    AddVideos();
    AddManager();
    auto tests = SceneObject::Create("Tests");
    AddTests<SystemInfoTest, CloudStorageTest, NetworkDateTimeTest, RemoteConfigTest, ABTest, HttpTest, AnalyticsTest,
             IaaTest, IapTest, RedeemTest, NoticeTest, MiscTest>(tests);
    tests->Get<NoticeTest>()->news = AddNews(Ui::Screen("News", Sheet::Tools));
}

}  // namespace

void DefineSdkDemo() { Scene::Define("SdkDemo", {BuildSdkDemo}); }
