#include <gmock/gmock.h>

#include "core/economy/currency_controller.h"
#include "core/game/game_controller.h"
#include "core/localization/localization.h"
#include "core/save/game_data_manager.h"
#include "core/save/save_controller.h"
#include "scenes/shell/settings_screen.h"
#include "scenes/shell/top_bars.h"
#include "tests/scenes/player.h"
#include "ui/panel_controller.h"
#include "ui/pause_menu_controller.h"
#include "ui/shell/currency_particle_panel.h"
#include "ui/shell/particle_image_controller.h"

namespace {

// The menu's frame alone, with the few controllers that it needs.
class Shell : public PlayerTest {
protected:
    void Begin() {
        SceneObject::Create("Save")->Add<Mistvale::GameDataManager>()->Object()->Add<SaveController>();
        Ui canvas = Ui::Screen("Menu");
        canvas.Picture("screens/key").Fill()->SetAspect(ImageView::Aspect::Cover);
        AddTopBars(canvas);
        settings = AddSettings(canvas);
        auto controllers = SceneObject::CreateTemplate("Controllers");
        auto starter = controllers->Add<InitializationController>();
        Add<CurrencyController>(*starter);
        Add<PauseMenuController>(*starter);
        Add<ParticleImageController>(*starter);
        Add<PanelController>(*starter);
        controllers->GetInChildren<PanelController>(SceneObject::Inactive::Included)->canvas = canvas.Object();
        Instantiate(controllers);
        panels = PanelController::Instance();
        panels->OpenSinglePanel<TopBarPanel>();
        Play(0.3);
    }
    template <class T>
    void Add(InitializationController& starter) {
        SceneObject::Create("Controller", starter.Object())->Add<T>();
        starter.order.push_back({InitializationController::Kind::Of<T>()});
    }
    Ref<TopBarPanel> Bar() { return panels->GetPanel<TopBarPanel>(); }

    Ref<SettingsPanel> settings;
    Ref<PanelController> panels;
};

TEST_F(Shell, RewardsFlyToTheirCounter) {
    Begin();
    auto currencies = CurrencyController::Instance();
    currencies->ChangeAmount(CurrencyType::Coin, 1200, PlacementType::None);
    Play(1);
    EXPECT_EQ(Bar()->GetCurrencyEntry(CurrencyType::Coin)->currentValue, 1200);

    currencies->ChangeAmount(CurrencyType::Coin, 340, PlacementType::Quest_Reward, true, "quest");
    auto flights = panels->GetPanel<CurrencyParticlePanel>();
    flights->PlayParticle(CurrencyType::Coin, flights->Place().Position(), "quest");
    for (int i = 1; i <= 5; ++i) {
        Play(0.35);
        KeepShot("reward_flight_" + std::to_string(i));
        if (i == 1)
            EXPECT_EQ(Bar()->GetCurrencyEntry(CurrencyType::Coin)->currentValue, 1200) << "nothing has landed yet";
    }
    Play(1);
    EXPECT_EQ(Bar()->GetCurrencyEntry(CurrencyType::Coin)->currentValue, 1540);
}

TEST_F(Shell, TheTopBarShowsWhatEachScreenSpends) {
    Begin();
    auto shows = [&](CurrencyType type) { return Bar()->GetCurrencyIconRect(type) != nullptr; };
    EXPECT_TRUE(shows(CurrencyType::Wood));
    Bar()->SetCurrencySetup(CurrencySetupType::Units);
    EXPECT_FALSE(shows(CurrencyType::Wood));
    Bar()->SetCurrencySetup(CurrencySetupType::Shop);
    Play(0.1);
    KeepShot("top_bar_shop");
    EXPECT_TRUE(shows(CurrencyType::WildCard));
}

TEST_F(Shell, SettingsUnrollAndOfferLanguages) {
    Begin();
    panels->OpenSinglePanel(settings);
    EXPECT_EQ(settings->windowRect->Size().x, 0);
    Play(1);
    EXPECT_NEAR(settings->windowRect->Size().x, 880, 0.1);
    KeepShot("settings_panel");

    bool was = PauseMenuController::Instance()->GetVibrationsEnabled();
    settings->ToggleVibration();
    EXPECT_NE(PauseMenuController::Instance()->GetVibrationsEnabled(), was);

    Tap({0, -382});
    Play(0.3);
    KeepShot("languages");
}

}  // namespace
