#include "scenes/refused_start.h"

#include <filesystem>

#include "engine/app/application.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/data/folder_lock.h"
#include "engine/data/paths.h"
#include "engine/data/preferences.h"
#include "engine/draw/camera.h"
#include "engine/object/scene.h"
#include "scenes/kit/ui.h"

namespace {

class WayOut : public Component {
public:
    void Leave() { Application::Quit(); }
};

void BuildRefusal(const std::string& title, const std::string& reason) {
    SceneObject::Create("Camera")->Add<Camera>()->Object()->tag = "MainCamera";
    Ui screen = Ui::Screen("Refusal");
    auto artwork = screen.Picture("screens/key").Fill();
    artwork->SetAspect(ImageView::Aspect::Cover);
    auto panel = screen.Panel("Refusal").Size(1300, 640);
    panel.Title(title).Size(1200, 90).Shrink(36);
    panel.Text(reason, 46).At(0, 30).Size(1180, 290).Shrink(24);
    panel.Button(Words("save_blocked_quit"), Look::Primary)
        .Hang(0.5f, 0)
        .At(0, 50)
        .OnClick(screen.Add<WayOut>(), &WayOut::Leave);
}

void Refuse(const char* titleKey, const std::string& reason) {
    const std::string title = Words(titleKey);
    Log::Error(title + ": " + reason);
    Scene::Define(titleKey, {[=] { BuildRefusal(title, reason); }});
}

void RefuseFolder(const std::filesystem::path& folder, const std::string& reason) {
    Preferences::KeepNothing();
    Refuse("start_folder_title", Format(Words("start_folder_text"), folder.string(), reason));
}

}  // namespace

std::unique_ptr<FolderLock> TakePlayersFolder() {
    try {
        auto lock = std::make_unique<FolderLock>(Paths::UserData());
        Preferences::Device();
        if (lock->IsHeld()) return lock;
        Refuse("start_twice_title", Words("start_twice_text"));
    } catch (const std::filesystem::filesystem_error& e) {
        RefuseFolder(e.path1(), e.code().message());
    } catch (const std::exception& e) {
        RefuseFolder(Paths::UserData(), e.what());
    }
    return nullptr;
}
