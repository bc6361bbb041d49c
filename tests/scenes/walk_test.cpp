// Somebody who taps on whatever can be tapped: every way leads to something that can be seen, and back again by taps.
#include <set>

#include "engine/ui/reach.h"
#include "home/progression/menu_panel.h"
#include "home/retention/quests/quest_controller.h"
#include "home/shell/top_bar_panel.h"
#include "home/store/iap/store_controller.h"
#include "player/career/player_stats.h"
#include "player/purse/currency_controller.h"
#include "player/utilities/utilities_controller.h"
#include "tests/scenes/game_scene.h"
#include "ui/panel_controller.h"
#include "ui/pop_up.h"
#include "ui/way_out.h"

namespace {

class Walk : public PlayerTest {
protected:
    Walk() { RunningGame::step = 0.05; }
    ~Walk() override { RunningGame::step = usualStep; }

    // As somebody who has seen much, and can pay for everything.
    static void PrepareVeteran(SaveController& save) {
        save.Save("CurrentArenaIndex", false, 5);
        save.Save("CurrentTrophies", false, 1160);
        save.Save("PlayerStats", false, PlayerStats::SaveData{.wins = 31, .losses = 14, .gameAmount = 45});
    }
    static void GrowRich() {
        using enum CurrencyType;
        for (CurrencyType type : {Coin, Wood, Gems, WildCard})
            CurrencyController::Instance()->ChangeAmount(type, 90000, PlacementType::None);
        UtilitiesController::Instance()->MakeUtilitiesAvailable();
        UtilitiesController::Instance()->UnlockNewlyAddedUtilities(9);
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

    // Whatever swallows taps can be seen.
    static void ExpectSight(const std::string& way) {
        for (const auto& shown : Canvas::ShownGraphics()) {
            if (!shown.group.blocksInput || !shown.graphic->catchesPointer) continue;
            EXPECT_GT(shown.group.opacity, 0.5f) << way << ": " << NameOf(*shown.graphic->Object());
        }
    }

    static bool GoBackTo(const Place& before) {
        for (int seconds = 0; seconds < 40; ++seconds) {
            if (Place::Now() == before) return true;
            if (auto out = WayOut::Nearest())
                Press(out, 0.9);
            else
                RunningGame::PlayFor(1);
        }
        return Place::Now() == before;
    }

    void Explore(const std::string& way, int depth) {
        const Place here = Place::Now();
        for (const auto& [name, button] : InReach()) {
            if (!tried.insert(name).second || Ignores(name)) continue;
            if (!button || !button->IsInteractable() || !IsInReach(*button->Object()) || button->Get<WayOut>())
                continue;
            const std::string next = way + " > " + name;
            Press(button);
            ExpectSight(next);
            if (Place::Now() == here) continue;
            if (depth > 1) Explore(next, depth - 1);
            if (GoBackTo(here)) continue;
            ADD_FAILURE() << next << "\n  leads to " << Place::Now().Text() << "\n  and not back to " << here.Text();
            KeepShot("walk_lost");
            throw std::runtime_error("lost");
        }
    }
    virtual bool Ignores(const std::string& name) const {
        return name.find("settings_switch") != std::string::npos;  // begins the game anew
    }

    std::set<std::string> tried;

private:
    static constexpr double usualStep = 1 / 30.;
};

TEST_F(Walk, EveryWayFromTheMenuLeadsBack) {
    GameScene game(PrepareVeteran);
    GrowRich();
    game.EnterMenu();
    const auto before = InReach();
    Explore("menu", 3);
    std::string all;
    for (const auto& name : tried) all += name + "\n";
    puts(all.c_str());
    for (const auto& [name, button] : before) EXPECT_TRUE(InReach().contains(name)) << name << " is gone";
}

}  // namespace
