#include "scenes/retention/retention_screens.h"

#include "engine/draw/gpu.h"
#include "home/retention/local_notification_controller.h"
#include "scenes/menu/layers.h"
#include "scenes/retention/hub_screens.h"

Made<UiRect> HubPieces::AddScreen(Ui layer, const char* name) {
    auto screen = layer.Box(name).Fill();
    screen.Picture("ui/white").Fill().Colour(night);
    auto rays = screen.Picture("battle/rays").Size(2700, 2700).Colour(Color::White().WithAlpha(0.05f)).Untouchable();
    if (!Gpu::IsSoftware()) rays.Spin(6);  // all that lies over them would be drawn anew
    return screen;
}

Made<UiRect> HubPieces::AddMiddle(Ui screen) {
    auto middle = screen.Box("Middle");
    middle->SetAnchors({0.5f, 0}, {0.5f, 1});
    middle->SetOffsets({-1080, 0}, {1080, 0});
    return middle;
}

void AddRetentionScreens(Ref<SceneObject> controllers) {
    const auto layer = On(controllers, MenuLayer::Hub);
    AddQuestsScreen(layer);
    AddProfileScreens(layer, On(controllers, MenuLayer::Faces));
    AddStreakWindows(On(controllers, MenuLayer::Streak), controllers);
    SceneObject::Create("Reminders")->Add<LocalNotificationController>();
}
