// The start of the controllers: their order, early starts, failures, and the next scene.
#include <gmock/gmock.h>

#include "core/game_settings.h"
#include "core/mono_singleton.h"
#include "core/persistent_singleton.h"
#include "core/remote_config_controller.h"
#include "core/wanted_settings.h"
#include "tests/engine/object/world.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

std::vector<std::string> started;

class Last : public MonoSingleton<Last> {
    void OnInitialized() override { started.push_back("last"); }
};
class First : public MonoSingleton<First> {
    void OnInitialized() override {
        started.push_back("first");
        Last::Instance();
        Last::Instance();
    }
};
class Broken : public MonoSingleton<Broken> {
    void OnInitialized() override { throw std::runtime_error("no arenas"); }
};
class Missing : public MonoSingleton<Missing> {
    void OnInitialized() override {}
};

class Initialization : public WorldTest {
protected:
    Initialization() {
        started.clear();
        former = Log::Listen([this](Log::Level level, std::string_view text) {
            if (level == Log::Level::Warning) warnings.emplace_back(text);
            if (former) former(level, text);
        });
    }
    ~Initialization() override {
        Log::Listen(former);
        RestartProcess();  // the next one has settings of its own
    }

    static void Build() {
        auto root = SceneObject::Create("controllers");
        root->SetActive(false);
        auto starter = root->Add<InitializationController>();
        using Kind = InitializationController::Kind;
        starter->order = {
            {Kind::Of<First>()}, {Kind::Of<Broken>()}, {Kind::Of<Missing>(), [] { return false; }}, {Kind::Of<Last>()}};
        SceneObject::Create("first", root)->Add<First>();
        SceneObject::Create("broken", root)->Add<Broken>();
        SceneObject::Create("last")->Add<Last>();
        root->SetActive(true);
    }

    std::vector<std::string> warnings;
    Log::Listener former;
};

TEST_F(Initialization, StartsAllInOrderAndWhoIsAskedForEarlyAtOnce) {
    Build();
    EXPECT_THAT(started, ElementsAre("first", "last"));
    EXPECT_THAT(warnings, ElementsAre(HasSubstr("Last has been initialized from another Script!"),
                                      HasSubstr("Last is already Initilized!"),
                                      HasSubstr("Initialization finished with some errors!")));
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Broken: no arenas")));
    Missing::Instance();
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Missing is missing in the scene!")));
}

TEST_F(Initialization, BeginsAnewWithEveryScene) {
    static bool isDefined = false;
    if (!std::exchange(isDefined, true)) Scene::Define("controllers", {Build});
    Scene::Load("controllers");
    Frames(1);
    Ref<First> old = First::Instance();
    Scene::Load("controllers");
    Frames(2);  // the old one ends first
    EXPECT_THAT(started, ElementsAre("first", "last", "first", "last"));
    EXPECT_FALSE(old);
    EXPECT_TRUE(First::Instance());
    EXPECT_EQ(TakeErrors().size(), 2u);  // the broken one, twice
}

TEST_F(Initialization, ACopyOfAPersistentObjectLeavesAgain) {
    class Keeper : public PersistentSingleton<Keeper> {
        void OnSingletonInit() override { started.push_back("keeper"); }
    };
    auto first = SceneObject::Create("a")->Add<Keeper>();
    auto second = SceneObject::Create("b");
    second->Add<Keeper>();
    EXPECT_FALSE(second);
    EXPECT_EQ(Keeper::Instance(), first);
    EXPECT_THAT(started, ElementsAre("keeper"));
}

TEST_F(Initialization, SettingsAreTheDefaultsUntilTheBootSceneInstallsThem) {
    using namespace Ravelok;
    auto before = BattleSettings::GetConfig();
    SceneObject::Create("settings")->Add<RemoteConfigController>();
    EXPECT_FALSE(before->roundsLimit);
    EXPECT_TRUE(BattleSettings::GetConfig()->roundsLimit);
    EXPECT_EQ(PiggyBankRemoteConfig::GetConfig()->unlockAtArenaIndex, 999);
    EXPECT_NE(LoginStreakConfig::GetConfig(), LoginStreakConfig::GetConfig());
    RestartProcess();
    EXPECT_FALSE(BattleSettings::GetConfig()->roundsLimit);
}

TEST_F(Initialization, ADeveloperSetsSwitchesOtherwiseForOneStart) {
    using namespace Ravelok;
    for (const char* words :
         {"ArenaConfig.specialLevels=true", "DeckConfig.deckSize=5", "LoginStreakConfig.dailyLogin=false",
          "MatchMakingSettings.hardMatchUpperBound=0.25", "GeneralSettings.supportLink=a=b"})
        WantedSettings::Add(words);
    SceneObject::Create("settings")->Add<RemoteConfigController>();
    EXPECT_TRUE(ArenaConfig::GetConfig()->specialLevels);
    EXPECT_EQ(DeckConfig::GetConfig()->deckSize, 5);
    EXPECT_FALSE(LoginStreakConfig::GetConfig()->dailyLogin);
    EXPECT_EQ(MatchMakingSettings::GetConfig()->hardMatchUpperBound, 0.25f);
    EXPECT_EQ(MatchMakingSettings::GetConfig()->maxTrophyDifference, 120);
    EXPECT_EQ(GeneralSettings::GetConfig()->supportLink, "a=b");
    EXPECT_FALSE(GeneralSettings::GetConfig()->enableSupport);  // as this build has it
}

TEST_F(Initialization, ASwitchThatIsWrittenWronglyIsTold) {
    const auto told = [](const char* words) -> std::string {
        try {
            WantedSettings::Add(words);
        } catch (const std::invalid_argument& error) {
            return error.what();
        }
        return "";
    };
    EXPECT_THAT(told("ArenaConfig.specialLevel=true"), HasSubstr("\n  ArenaConfig.specialLevels\n"));
    for (const char* words :
         {"ArenaConfig.specialLevels", "ArenaConfig.specialLevels=yes", "ArenaConfig.specialLevels= true"})
        EXPECT_THAT(told(words), HasSubstr("takes true or false")) << words;
    for (const char* words : {"DeckConfig.deckSize=", "DeckConfig.deckSize=4.5", "DeckConfig.deckSize=99999999999"})
        EXPECT_THAT(told(words), HasSubstr("takes a whole number")) << words;
}

}  // namespace
