#include <set>

#include "core/localization/localization.h"
#include "core/sound_players/sound_controller.h"
#include "tests/engine/data/player_folder.h"
#include "tests/engine/object/world.h"
#include "ui/button.h"
#include "ui/feel_controller.h"
#include "ui/format_number.h"
#include "ui/math_utility.h"
#include "ui/object_enabled_event.h"
#include "ui/pause_menu_controller.h"
#include "ui/speed_up_handler.h"
#include "ui/task_queue.h"
#include "ui/vibrations_controller.h"

class Services : public WorldTest {
protected:
    Services() {
        setenv("LC_ALL", "C", 1);
        VibrationsController::device = [this](VibrationsController::Haptic haptic) { felt.push_back(haptic); };
    }
    ~Services() override {
        VibrationsController::device = nullptr;
        VibrationsController::useVibration = true;
        Time::SetScale(1);
        Frame::Reset();
        Preferences::CloseDevice();
    }
    static void Pass(double seconds) { Frames(int(seconds * 100 + 0.5), 0.01); }

    PlayerFolder folder;
    std::vector<VibrationsController::Haptic> felt;
};

TEST_F(Services, NumbersAndTimesForThePlayer) {
    EXPECT_EQ(FormatNumber::Format(12345), "12,345");
    EXPECT_EQ(FormatNumber::Decimal(1.75f), "1.75");
    EXPECT_EQ(FormatNumber::Decimal(0.8f, "F2"), "0.80");
    Quillon::Distribution::Localization::ForceLanguage("DE");
    EXPECT_EQ(FormatNumber::Format(12345), "12.345");
    EXPECT_EQ(FormatNumber::Decimal(1.75f), "1,75");
    Quillon::Distribution::Localization::ForceLanguage("");
    for (auto [seconds, text] :
         {std::pair(-5, "Instant"), {45, "45s"}, {60, "1m 0s"}, {3600, "1h 0m 0s"}, {90000, "25h 0m 0s"}})
        EXPECT_EQ(FormatNumber::FormatTime(seconds), text);
    for (auto [seconds, form, text] : {std::tuple(104879.9, "d hh mm", "1d 05h 07m"),
                                       {104879.9, "hh? mm? ss", "29h 07m 59s"},
                                       {425, "hh? mm? ss", "07m 05s"},
                                       {0.9, "hh? mm? ss", "00s"},
                                       {425, "hh mm", "00h 07m"},
                                       {-9, "d h", "0d 0h"}})
        EXPECT_EQ(FormatNumber::TimeLeft(TimeSpan::FromSeconds(seconds), form), text);
}

TEST_F(Services, PricesAndShuffles) {
    EXPECT_EQ(MathUtility::GetPelherinPrice(1, 100, 10, 5), 100);
    EXPECT_EQ(MathUtility::GetPelherinPrice(3, 100, 10, 5), 125);
    EXPECT_FLOAT_EQ(MathUtility::GetExponentialValue(10, 1.5f, 3), 22.5f);
    std::set<std::vector<int>> orders;
    for (int i = 0; i < 200; ++i) {
        std::vector<int> list{1, 2, 3};
        MathUtility::Shuffle(list);
        orders.insert(list);
    }
    EXPECT_EQ(orders.size(), 6u);
}

TEST_F(Services, AButtonAnswersEveryPress) {
    struct Listener : Component {
        int clicks = 0;
        void Click() { ++clicks; }
    };
    auto sounds = SceneObject::Create("Sounds")->Add<SoundController>();
    auto object = SceneObject::Create("Button");
    auto button = object->Add<Tessaro::Button>();
    auto listener = object->Add<Listener>();
    button->onClick.Add(listener, &Listener::Click);
    Time::SetScale(0);  // buttons live while the game stands still

    button->OnClicked({});
    EXPECT_TRUE(sounds->VoiceAt(0).IsPlaying());
    Pass(0.04);
    EXPECT_GT(object->transform.LocalScale().x, 1.02f);
    EXPECT_LT(object->transform.LocalScale().y, 0.99f);

    button->isInteractable = false;
    button->OnClicked({});
    Pass(0.02);
    EXPECT_EQ(object->transform.LocalScale(), Vec3(1, 1, 1));
    EXPECT_GT(object->transform.LocalAngle(), 1);
    Pass(0.5);
    EXPECT_NEAR(object->transform.LocalAngle(), 0, 1e-3);
    EXPECT_EQ(listener->clicks, 1);
    using Haptic = VibrationsController::Haptic;
    EXPECT_EQ(felt, (std::vector{Haptic::LightImpact, Haptic::Error}));
}

TEST_F(Services, ALockedButtonLooksLocked) {
    auto object = SceneObject::Create("Button");
    object->Add<UiRect>();
    auto image = object->Add<ImageView>();
    auto usable = std::make_shared<Sprite>(), locked = std::make_shared<Sprite>();
    image->SetSprite(usable);
    auto button = object->Add<Tessaro::Button>();
    Tessaro::ButtonTransition look;
    look.transition = Tessaro::ButtonTransition::Transition::SpriteSwap;
    look.disabledSprite = locked;
    button->buttonTransition = std::make_shared<Tessaro::ButtonTransition>(look);
    for (bool isUsable : {true, false, true}) {
        button->isInteractable = isUsable;
        Frames(1);
        EXPECT_EQ(image->GetSprite(), isUsable ? usable : locked);
    }
}

// All that lies on a button fades with it, but not a second button, nor what was left out by name.
TEST_F(Services, PicturesFadeWithTheirButton) {
    const auto add = [](const char* name, Ref<SceneObject> parent) {
        auto object = SceneObject::Create(name, parent);
        object->Add<UiRect>();
        return object->Add<ImageView>();
    };
    auto plate = add("Button", nullptr);
    auto gem = add("Gem", plate->Object()), lock = add("Lock", plate->Object()), info = add("Info", plate->Object());
    info->Object()->Add<Tessaro::Button>();
    auto button = plate->Object()->Add<Tessaro::Button>();
    button->buttonTransition = std::make_shared<Tessaro::ButtonTransition>();
    auto fading = plate->Object()->Add<Tessaro::ButtonTargetGraphics>();
    for (bool areChosen : {false, true}) {
        fading->autoAssignGraphics = !areChosen;
        fading->targetGraphics = {gem};
        button->targetImages.clear();
        button->isInteractable = false;
        Pass(0.3);
        EXPECT_LT(gem->ShownColor().a, 1);
        EXPECT_EQ(lock->ShownColor().a < 1, !areChosen);
        EXPECT_EQ(info->ShownColor().a, 1);
        button->isInteractable = true;
        Pass(0.3);
        EXPECT_EQ(gem->ShownColor(), Color::White());
        EXPECT_EQ(lock->ShownColor(), Color::White());
    }
}

TEST_F(Services, SettingsTakeEffectAtOnceAndStay) {
    auto sounds = SceneObject::Create("Sounds")->Add<SoundController>();
    auto settings = SceneObject::Create("Settings")->Add<PauseMenuController>();
    settings->Init();
    EXPECT_TRUE(settings->GetSoundEnabled() && settings->GetMusicEnabled() && settings->GetVibrationsEnabled());
    EXPECT_FALSE(settings->GetPerformanceEnabled());

    settings->ToggleSFX(false);
    EXPECT_FALSE(sounds->soundEnabled || settings->GetMusicEnabled());
    settings->ToggleMusic(true);
    EXPECT_TRUE(settings->GetMusicEnabled());
    EXPECT_FALSE(settings->GetSoundEnabled());
    settings->ToggleVibration(false);
    VibrationsController::VibrateVictory();
    EXPECT_TRUE(felt.empty());
}

TEST_F(Services, TapsSpeedTheGameUpForAWhile) {
    auto handler = SceneObject::Create("Speed")->Add<SpeedUpHandler>();
    for (int i = 0; i < 5; ++i) handler->SpeedUpProcess();
    Pass(1.4);
    EXPECT_EQ(Time::Scale(), 3);
    Pass(1.1);
    EXPECT_NEAR(Time::Scale(), 2, 0.05);
    Pass(1.2);
    EXPECT_EQ(Time::Scale(), 1);
}

class Steps : public Component {
public:
    std::string done;
    Routine Step(char name, float seconds) {
        co_await Seconds(seconds);
        if (name == 'x') throw std::runtime_error("x");
        done += name;
    }
};

TEST_F(Services, QueuedTasksRunOneAfterAnother) {
    auto queue = SceneObject::Create("Queue")->Add<TaskQueue>();
    auto steps = queue->Object()->Add<Steps>();
    queue->EnqueueTask(steps->Step('a', 0.3f));
    queue->EnqueueTask(steps->Step('x', 0.1f));
    queue->EnqueueTask(steps->Step('b', 0.1f));
    Pass(0.35);
    EXPECT_EQ(steps->done, "a");
    Pass(0.3);
    EXPECT_EQ(steps->done, "ab");
    queue->EnqueueTask(steps->Step('c', 0.1f));
    Pass(0.2);
    EXPECT_EQ(steps->done, "abc");
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(Services, SomethingGrowsWheneverItIsShown) {
    auto object = SceneObject::Create("Shown");
    auto growing = object->Add<ObjectEnabledEvent>();
    growing->holder = SceneObject::Create("Growing", object);
    for (int i = 0; i < 2; ++i) {
        object->SetActive(false);
        object->SetActive(true);
        EXPECT_EQ(growing->holder->transform.LocalScale(), Vec3());
        Pass(0.55);
        EXPECT_EQ(growing->holder->transform.LocalScale(), Vec3(1, 1, 1));
    }
}

TEST_F(Services, HeavyHitsShakeTheScreen) {
    struct Screen : Component {
        std::string seen;
        void Shake() { seen += "shake "; }
        void Flash() { seen += "flash "; }
    };
    auto screen = SceneObject::Create("Screen")->Add<Screen>();
    auto feel = SceneObject::Create("Feel")->Add<FeelController>();
    feel->bigImpactFeedback.Add(screen, &Screen::Shake);
    feel->screenFlashFeedback.Add(screen, &Screen::Flash);
    using Effect = FeelController::FeelSpecialEffect;
    feel->PlayImpactFeedback(FeelController::FeelImpact::Big, {Effect::None, Effect::ScreenFlash, Effect::Chroma});
    feel->PlayImpactFeedback(FeelController::FeelImpact::Small);
    EXPECT_EQ(screen->seen, "shake flash ");
}
