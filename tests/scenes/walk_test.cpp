// Somebody who taps on whatever can be tapped: every way leads to something that can be seen, and back again by taps.
#include <set>

#include "devtools/debug_controller.h"
#include "engine/math/random.h"
#include "engine/ui/reach.h"
#include "field/battle/battle_controller.h"
#include "field/battle/battle_ending.h"
#include "home/progression/menu_panel.h"
#include "home/result/conclusion_controller.h"
#include "home/result/conclusion_panel.h"
#include "home/retention/quests/quest_controller.h"
#include "home/shell/currency_entry_item.h"
#include "home/shell/settings_language_handler.h"
#include "home/shell/top_bar_panel.h"
#include "home/shell/top_bar_panel_iap.h"
#include "home/store/iap/store_controller.h"
#include "player/career/player_stats.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"
#include "player/utilities/utilities_controller.h"
#include "sdk/network_date_time.h"
#include "tests/scenes/game_scene.h"
#include "tests/scenes/started_game.h"
#include "ui/panel_controller.h"
#include "ui/pop_up.h"
#include "ui/way_out.h"

using Mistvale::NetworkDateTime;

namespace {

class Walk : public StartScreen {
protected:
    Walk() { RunningGame::step = 0.05; }
    ~Walk() override { RunningGame::step = usualStep; }

    // As somebody who has seen much, and can pay for everything.
    static void PlayToMenuOfAVeteran() {
        ASSERT_TRUE(PlayUntil([] { return Mistvale::GameDataManager::Instance()->IsInit(); }));
        auto save = SaveController::Instance();
        save->Save("CurrentArenaIndex", false, 5);
        save->Save("CurrentTrophies", false, 1160);
        save->Save("TutorialIndex", false, TutorialController::LastStep + 1);
        save->Save("PlayerStats", false, PlayerStats::SaveData{.wins = 31, .losses = 14, .gameAmount = 45});
        ASSERT_TRUE(PlayToMenu());
        using enum CurrencyType;
        for (CurrencyType type : {Coin, Wood, Gems, WildCard})
            CurrencyController::Instance()->ChangeAmount(type, 90000, PlacementType::None);
        UtilitiesController::Instance()->MakeUtilitiesAvailable();
        UtilitiesController::Instance()->UnlockNewlyAddedUtilities(9);
        Settle();
        while (auto out = WayOut::Nearest()) Press(out);
    }

    struct Place {
        std::set<std::string> windows;
        std::string wayOut;
        CurrencySetupType spends{};
        bool leadsHome = false;

        static Place Now() {
            Place now;
            for (const auto& panel : SceneObject::FindAll<UIPanel::Panel>())
                if (panel->isOpen && !panel->alwaysOpen) now.windows.insert(TypeName(typeid(*panel)));
            for (const auto& popUp : SceneObject::FindAll<PopUp>())
                if (popUp->isOpen) now.windows.insert(NameOf(*popUp->Object()));
            if (auto way = WayOut::Nearest()) now.wayOut = NameOf(*way->Object());
            auto bar = PanelController::Find<TopBarPanel>();
            now.spends = bar->activeCurrencySetup->GetCurrencySetupType();
            now.leadsHome = bar->IsHomeButtonActive();
            return now;
        }
        bool operator==(const Place&) const = default;
        std::string Text() const {
            std::string text;
            for (const auto& window : windows) text += window + " ";
            return text + "| bar " + std::to_string(int(spends)) + (leadsHome ? " with" : " without") +
                   " the way home, out by " + (wayOut.empty() ? "nothing" : wayOut);
        }
    };

    // Its own name and those around it. Cards of one kind have the same.
    static std::string NameOf(const SceneObject& object) {
        std::string name = object.name;
        for (auto above = object.Parent(); above && above->name != "Layer"; above = above->Parent())
            name = above->name + "/" + name;
        return name;
    }
    static std::map<std::string, Ref<Button>> InReach() {
        std::map<std::string, Ref<Button>> buttons;
        for (const auto& button : SceneObject::FindAll<Button>())
            if (button->IsInteractable() && IsInReach(*button->Object()))
                buttons.try_emplace(NameOf(*button->Object()), button);
        return buttons;
    }

    static void Press(const Ref<Button>& button, double seconds = 1) {
        RunningGame::Press(button, 0.05);
        RunningGame::PlayFor(seconds);
    }

    // Whatever swallows taps can be seen. What waited for an answer may just be fading in.
    static std::string Unseen() {
        std::string names;
        for (const auto& shown : Canvas::ShownGraphics())
            if (shown.group.blocksInput && shown.graphic->catchesPointer && shown.group.opacity <= 0.5f)
                names += NameOf(*shown.graphic->Object()) + "\n";
        return names;
    }
    static void ExpectSight(const std::string& way) {
        RunningGame::PlayUntil(1, [] { return Unseen().empty(); });
        EXPECT_EQ(Unseen(), "") << way;
    }

    // Out of one window after the other, until this one or the menu is reached.
    bool GoBackTo(const Place& before) const {
        for (int taps = 0; taps < 40; ++taps) {
            const Place now = Place::Now();
            if (now == before || now == home) return true;
            if (auto out = WayOut::Nearest())
                Press(out, 0.9);
            else
                PlayUntil([] { return bool(WayOut::Nearest()); });  // somebody else may have to answer
        }
        return false;
    }
    // From the menu. What was bought meanwhile may be gone.
    static bool Follow(const std::vector<std::string>& way) {
        for (const auto& step : way) {
            const auto buttons = InReach();
            const auto next = buttons.find(step);
            if (next == buttons.end()) return false;
            Press(next->second);
        }
        return true;
    }

    // Wherever a counter's plus is in reach, it leads into a shop that nothing covers.
    void TryPlus(const std::vector<std::string>& way) {
        const auto isPlus = [](const auto& named) {
            const Ref<Button>& button = named.second;
            return button->GetInParents<CurrencyEntryItem>() && !button->GetInParents<TopBarPanelIAP>();
        };
        const auto buttons = InReach();
        const auto plus = std::ranges::find_if(buttons, isPlus);
        if (plus == buttons.end()) return;
        Press(plus->second);
        EXPECT_EQ(Place::Now().windows, std::set{TypeName(typeid(TopBarPanelIAP))}) << Text(way);
        ASSERT_TRUE(GoBackTo(home));
        Follow(way);
    }

    // Taps on all that can be reached here, also on what comes into reach only then, and looks around where it leads.
    void Explore(const std::vector<std::string>& way, int depth) {
        const Place here = Place::Now();
        while (const auto button = Untried()) {
            auto next = way;
            next.push_back(NameOf(*button->Object()));
            Press(button);
            ExpectSight(Text(next));
            if (Place::Now() == here) continue;
            TryPlus(next);
            if (depth > 1 && Place::Now() != home) Explore(next, depth - 1);
            if (!GoBackTo(here)) {
                KeepShot("walk_lost");
                FAIL() << Text(next) << "\n  leads to " << Place::Now().Text() << "\n  and not back to " << here.Text();
            }
            RefuseOffers();
            if (Place::Now() != here && !Follow(way)) return;
        }
    }
    // Afterwards the menu is as it was.
    void ExploreFrom(const std::vector<std::string>& place, int depth) {
        const auto before = InReach();
        home = Place::Now();
        ASSERT_TRUE(Follow(place));
        Explore(place, depth);
        ASSERT_TRUE(GoBackTo(home));
        ExpectAllInReach(before);
    }
    static void ExpectAllInReach(const std::map<std::string, Ref<Button>>& buttons) {
        RefuseOffers();
        Settle();
        KeepShot("walk_end");
        std::string gone;
        const auto now = InReach();
        // Who has bought a larger offer on the way needs no starter pack any more.
        const std::string starterPack = NameOf(*PanelController::Find<MenuPanel>()->starterPackButton);
        for (const auto& [name, button] : buttons)
            if (!now.contains(name) && name != starterPack) gone += name + "\n";
        EXPECT_EQ(gone, "");
    }

    // A victory, at the developers' speed.
    static void FightTillResult() {
        DebugController::isSpeedUp = true;
        Press(PanelController::Find<MenuPanel>()->battleButton);
        ASSERT_TRUE(RunningGame::PlayUntil(60, [] { return BattleController::Instance()->matchStarted; }));
        DebugController::isSpeedUp = false;
        const auto battle = BattleController::Instance();
        battle->Start(battle->ending->ShowEndingReason(true, false));
        const auto goOn = PanelController::Find<ConclusionPanel>()->continueButton;
        ASSERT_TRUE(RunningGame::PlayUntil(60, [&] { return IsInReach(*goOn); }));
    }
    Ref<Button> Untried() {
        for (const auto& [name, button] : InReach())
            if (!button->Get<WayOut>() && !BeginsAnew(button) && tried.insert(name).second) return button;
        return nullptr;
    }
    static std::string Text(const std::vector<std::string>& way) {
        std::string text = "menu";
        for (const auto& step : way) text += " > " + step;
        return text;
    }
    // With another language.
    static bool BeginsAnew(const Ref<Button>& button) {
        const auto languages = SceneObject::Find<SettingsLanguageHandler>();
        return languages && languages->switchButton == button;
    }

    std::set<std::string> tried;
    Place home;

private:
    static constexpr double usualStep = 1 / 30.;
};

TEST_F(Walk, EveryWayFromTheMenuLeadsBack) {
    PlayToMenuOfAVeteran();
    ExploreFrom({}, 3);
}
TEST_F(Walk, EveryWayFromTheShopLeadsBack) {
    PlayToMenuOfAVeteran();
    ExploreFrom({"Menu/Daily/menu_shop"}, 2);
}
TEST_F(Walk, EveryWayFromTheQuestsLeadsBack) {
    PlayToMenuOfAVeteran();
    ExploreFrom({"Menu/Daily/menu_quests"}, 2);
}

// Wherever midnight finds somebody who taps on this and that.
TEST_F(Walk, EveryWayLeadsBackAfterMidnight) {
    PlayToMenuOfAVeteran();
    home = Place::Now();
    const auto menu = InReach();
    service.Stop();  // it would tell the date of today
    for (DateTime day(2026, 5, 14); day < DateTime(2026, 6, 3); day = day + TimeSpan::FromDays(1)) {
        NetworkDateTime::UpdateNetworkDateTime(day - TimeSpan::FromMinutes(1));
        std::vector<std::string> way;
        for (int taps = Random::Range(1, 5); taps > 0; --taps) {
            auto buttons = InReach();
            std::erase_if(buttons, [](const auto& named) {
                const Ref<Button>& button = named.second;
                return button->Get<WayOut>() || BeginsAnew(button) || button == MenuPanel::Instance->battleButton;
            });
            if (buttons.empty()) break;
            const auto& [name, button] = *std::next(buttons.begin(), Random::Range(0, int(buttons.size())));
            way.push_back(name);
            Press(button, Random::Range(0.1f, 1.f));
        }
        NetworkDateTime::UpdateNetworkDateTime(day + TimeSpan::FromSeconds(1));
        RunningGame::PlayFor(Random::Range(0.1f, 2.f));
        ExpectSight(Text(way));
        const bool isHome = GoBackTo(home);
        Settle();  // the calendar may just have waited for that
        if (isHome && GoBackTo(home)) continue;
        KeepShot("walk_midnight");
        FAIL() << day.Text("yyyy-MM-dd") << ": " << Text(way) << "\n  leads to " << Place::Now().Text();
    }
    ExpectAllInReach(menu);
}

// While the menu pays out what the battle has brought, somebody taps on everything.
TEST_F(Walk, EveryWayFromABattlesResultLeadsBack) {
    PlayToMenuOfAVeteran();
    home = Place::Now();
    const auto menu = InReach();
    FightTillResult();
    Press(PanelController::Find<ConclusionPanel>()->continueButton->Get<Button>());
    ASSERT_TRUE(PlayUntil([] { return SceneObject::Find<MenuPanel>() && !LoadingScreen::Instance()->IsOpen; }));
    const auto isBack = [&] {
        return !ConclusionController::Instance()->IsConclusionRunning() && Place::Now() == home;
    };
    for (int taps = 0; taps < 200 && !isBack(); ++taps) {
        const auto untried = Untried(), button = untried ? untried : WayOut::Nearest();
        button ? Press(button) : Tap({});
        RunningGame::PlayFor(0.5);
        ExpectSight(Place::Now().Text());
    }
    ExpectAllInReach(menu);
}

}  // namespace
