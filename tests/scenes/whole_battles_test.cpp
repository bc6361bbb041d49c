// Battle after battle against real opponents, without a picture: each must end, and leave the game as it was.
//
// BATTLES tells how many, FIRST_BATTLE the number to begin with, and BATTLE_LOG a file that takes a line for each shot
// and each battle. DECK names the player's units, with commas between them, and LEVEL the level of their cards: that is
// how to find out what a unit is worth. ARENA is where all of them are fought, and AIM_ERROR by how many degrees the
// player misses at most: that is how to find out whether opponents are as strong as they are meant to be. The last
// lines tell who was beaten how often. GROUND is one that `ChooseGround` knows, and MOBILITY the share of turns in
// which the player drives. SWITCHES are those that `./play --set` knows, with commas between them, and BATTLE_SOUND is
// a WAV file for all that would be heard.
#include <cstdlib>
#include <ctime>
#include <fstream>
#include <map>
#include <sstream>

#include "core/sound_players/sound_controller.h"
#include "core/sound_players/sound_controller_secondary.h"
#include "core/sound_players/sound_controller_units.h"
#include "core/wanted_settings.h"
#include "engine/data/assets.h"
#include "engine/particles/particle_system.h"
#include "engine/sound/loudspeaker.h"
#include "field/battle/items/general_castle_helper_item.h"
#include "field/battle/roster/mvp_tracker.h"
#include "field/battle/rounds_and_shots_limit.h"
#include "field/battlefield/map_controller.h"
#include "field/bots/enemy_aim_controller.h"
#include "field/bots/human_like_bot_controller.h"
#include "field/bots/human_like_bot_profile.h"
#include "field/castle/damage/castle_health_controller.h"
#include "field/combat/projectile.h"
#include "field/combat/units/agent_health.h"
#include "home/progression/arenas/arena_progression_reward_manager.h"
#include "home/result/end_screen_controller.h"
#include "player/arenas/arena_database.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/career/bot_controller.h"
#include "player/career/game_controller.h"
#include "player/catalogue/unit_data.h"
#include "tests/scenes/grounds.h"
#include "tests/scenes/progress.h"
#include "tests/scenes/scripted_player.h"
#include "tests/scenes/setting.h"
#include "ui/motion/pulling_hand.h"

using namespace Ravelok::HumanLikeBots;

namespace {

// Kept here, and in the file.
std::string told;
void Tell(const std::ostringstream& line) {
    static std::ofstream book(std::getenv("BATTLE_LOG") ? std::getenv("BATTLE_LOG") : "/dev/null", std::ios::app);
    told += line.str() + '\n';
    book << line.str() << std::endl;
}

std::vector<std::string> Words(const char* text) {
    std::vector<std::string> words;
    std::istringstream list(text ? text : "");
    for (std::string word; std::getline(list, word, ',');) words.push_back(word);
    return words;
}

// Another player for each number: from the first castle to a large one, with all kinds of units. What they own is what
// `LongCareer` has brought to its player by then.
Progress PlayerNumber(int number, float winIndex) {
    RandomSource chance{uint64_t(number)};
    Progress player;
    player.winIndex = winIndex;
    player.arena = Setting("ARENA", 3 * number % 10);
    player.trophies = Assets<ArenaDatabase>::Load("config/arenas")->arenas[size_t(player.arena)].trophiesRequired + 20;
    if (player.arena == 0) return player;
    std::vector<std::string> units{"Wrecker",  "Scout",        "Bomber",   "Crow",      "Breacher", "Poisoneer",
                                   "Barrager", "Napalmer",     "Saxton",   "Vulcany",   "Burrower", "IceBlaster",
                                   "Sniper",   "AirStriker",   "Confuser", "Vampire",   "Infector", "Graviter",
                                   "Robot",    "InsectMaster", "Sunray",   "PoisonIvy", "Pirate",   "LaserMan",
                                   "Pulsar",   "Bishop"};
    units.resize(size_t(player.arena) + 2);  // each arena brings one
    for (int slots = std::min(player.arena + 2, 4); slots > 0; --slots) {
        auto card = units.begin() + chance.Range(0, int(units.size()));
        player.deck.push_back(*card);
        units.erase(card);
    }
    player.moreBlocks = std::min(2 * player.arena, 13) + chance.Range(0, 3);
    player.upgrades = chance.Range(4 * player.arena, 7 * player.arena);
    player.unitLevel = Setting("LEVEL", player.arena + 2) - 1;
    player.wheel = size_t(number) % WheelData::All().size();
    player.improvements = 13 * player.arena;
    if (const char* deck = std::getenv("DECK")) player.deck = Words(deck);
    return player;
}

// The game of one of them. The number is the seed, too.
struct NumberedGame {
    explicit NumberedGame(int number, float winIndex = 0)
        : player((Random::Seed(uint64_t(number)), PlayerNumber(number, winIndex))),
          game((TurnSwitches(), [this](SaveController& save) { player.Write(save); })) {
        player.TakeDeck();
        game.EnterMenu();
    }
    const PlayerFolder folder;
    const Progress player;
    GameScene game;

private:
    static void TurnSwitches() {
        for (const std::string& words : Words(std::getenv("SWITCHES"))) WantedSettings::Add(words);
    }
};

// Writes down what each shot has done.
class Chronicle : public Component {
public:
    int shots = 0, hits = 0;
    Vec3 end;  // of the last shot
    double begin = Time::Now(), turnBegan = 0, fired = 0;
    void OnWoken() override {
        GlobalEvents::onTurnStart.Add(this, [this](PlayingSide) { turnBegan = Time::Now() - begin; });
        GlobalEvents::onTurnEnd.Add(this, &Chronicle::TellShot);
        GlobalEvents::onPlayerFireWeapon.Add(this, [this] { fired = Time::Now() - begin; });
        GlobalEvents::onEnemyFireWeapon.Add(this, [this] { fired = Time::Now() - begin; });
    }
    void TellShot(PlayingSide shooter) {
        Standing now;
        ++shots;
        const PlayingSide other = OpponentOf(shooter);
        auto gunner = shooter == PlayingSide::Player ? ProjectileController::Instance()->tempAgent
                                                     : EnemyAimController::Instance()->shootingAgent;
        const float walls = last.walls[size_t(other)] - now.walls[size_t(other)];
        const float units = last.units[size_t(other)] - now.units[size_t(other)];
        const float own = last.walls[size_t(shooter)] - now.walls[size_t(shooter)];
        hits += walls > 0.002f || units > 0;
        std::ostringstream line;
        line << "shot," << (shooter == PlayingSide::Player ? "player," : "enemy,")
             << (gunner && gunner->unitData ? gunner->unitData->cardID : "-") << ',' << walls << ',' << units << ','
             << own << ',' << Time::Now() - begin << ',' << Miss(other) << ',' << fired << ',' << turnBegan;
        ::Tell(line);
        last = now;
    }
    // From the nearest whom it could have hit.
    float Miss(PlayingSide side) const {
        float miss = 99;
        auto roster = UnitsController::Instance();
        for (const auto& unit : side == PlayingSide::Player ? roster->playerUnits : roster->enemyUnits)
            miss = std::min(miss, Distance(end, unit->Place().Position()));
        return miss;
    }
    void OnFrame() override {
        if (auto shot = SceneObject::Find<Projectile>()) end = shot->Place().Position();
    }

    struct Standing {
        std::array<float, 2> walls{}, units{};
        Standing() {
            auto health = CastleHealthController::Instance();
            auto roster = UnitsController::Instance();
            if (!health || !roster) return;
            walls = {health->playerHealthFactor, health->enemyHealthFactor};
            for (auto& unit : roster->playerUnits) units[0] += unit->agentHealth->health;
            for (auto& unit : roster->enemyUnits) units[1] += unit->agentHealth->health;
        }
    } last;
};

// How the player has fared against one kind of opponent.
struct Tally {
    int battles = 0, won = 0, unscathed = 0;  // won without losing anybody
};

class WholeBattles : public WorldTest {
protected:
    WholeBattles() {
        Application::Start({.mode = Gpu::Mode::None});
        GameScene::step = 0.05;
        if (soundFile) Loudspeaker::Mixer().Record(soundFile);
    }
    ~WholeBattles() override {
        GameScene::step = usualStep;
        Loudspeaker::Mixer().StopRecording();
    }

    // Only a recorded battle makes sounds.
    void AddSounds() const {
        if (!soundFile) return;
        auto sounds = SceneObject::Create("Sounds");
        sounds->Add<SoundController>();
        sounds->Add<SoundControllerSecondary>();
        sounds->Add<SoundControllerUnits>();
    }

    static float Tilt(const GameScene& game, size_t side) {
        return game.battle->castles[side]->bottomPoint->transform.Angle();
    }
    static void Begin(GameScene& game, int number) {
        if (const char* ground = std::getenv("GROUND")) ChooseGround(ground);
        game.menu->PlayGame();
        ASSERT_TRUE(game.PlayUntil(60, [&] { return game.battle->matchStarted; })) << "no battle " << number;
        for (size_t side : {0, 1})
            EXPECT_LE(std::abs(Tilt(game, side)), 12.5f) << "a castle stands on a slope in battle " << number;
    }

    // Plays one to its result and back to the menu.
    void Play(GameScene& game, int number) {
        auto chronicle = SceneObject::Create("Chronicle")->Add<Chronicle>();
        ASSERT_NO_FATAL_FAILURE(Begin(game, number));
        chronicle->last = {};
        const double begin = chronicle->begin = Time::Now();
        const float tilts[] = {Tilt(game, 0), Tilt(game, 1)};
        const float gap = game.battle->Gap();
        const size_t brought = UnitsController::Instance()->playerUnits.size();
        ScriptedPlayer player(game, uint64_t(number), Setting("AIM_ERROR", 2.5f) / 2.5f);
        player.mobility = Setting("MOBILITY", player.mobility);
        while (Time::Now() - begin < 1500 && player.TakeTurn()) {
        }
        ASSERT_TRUE(game.battle->endedMatch) << "battle " << number << " never ends";
        EXPECT_LE(chronicle->shots, RoundsAndShotsLimit::Instance()->startingRounds);
        EXPECT_GT(chronicle->hits, 0) << "nobody ever hit anything in battle " << number;
        const double end = Time::Now();
        auto health = CastleHealthController::Instance();
        auto units = UnitsController::Instance();
        ASSERT_TRUE(game.PlayUntil(40, [] { return EndScreenController::Instance()->calledEnd; }));
        game.PlayFor(6);
        const int wins = GameController::Instance()->GetWins();
        const auto opponent = HumanLikeBotController::Instance()->currentProfile;
        const std::string kind = !opponent ? "classic" : opponent->IsWinning() ? "strong" : "weak";
        const size_t lost = brought - units->playerUnits.size();
        for (const std::string& row : {kind, std::string("all")}) {
            ++tallies[row].battles;
            tallies[row].won += wins;
            tallies[row].unscathed += wins && !lost;
        }
        std::ostringstream line;
        line << "battle," << number << ',' << ArenaProgressionController::Instance()->GetCurrentArenaIndex() << ','
             << MapController::Instance()->mapIndex << ',' << chronicle->shots << ',' << int(end - begin) << ','
             << health->playerHealthFactor << ',' << health->enemyHealthFactor << ',' << units->playerUnits.size()
             << ',' << units->enemyUnits.size() << ',' << wins << ',' << gap << ',' << tilts[0] << ',' << tilts[1]
             << ',' << HumanLikeBotController::Instance()->GetWinIndex() << ',' << kind << ',' << lost;
        Tell(line);
        game.EnterMenu();
    }

    // The world's and all templates, by their names. Effects that were loaded once stay, panels show what was won,
    // pieces of a card are remembered for the menu, and the castle behind it carries any helpers.
    using Objects = std::map<std::string, int>;
    static Objects CountObjects() {
        Objects objects;
        for (const ComponentType* type : ComponentType::All())
            for (const Component* part : type->living)
                if (part && !dynamic_cast<const ArenaProgressionRewardManager*>(part) &&
                    !part->Object()->GetInParents<ParticleSystem>() && !part->Object()->GetInParents<Canvas>() &&
                    !part->Object()->GetInParents<General_CastleHelperItem>())
                    ++objects[part->Object()->name];
        return objects;
    }
    static std::string Added(const Objects& before, Objects after) {
        std::string added;
        for (auto& [name, count] : before) after[name] -= count;
        for (auto& [name, count] : after)
            if (count > 0) added += name + " x" + std::to_string(count) + ", ";
        return added;
    }

    std::map<std::string, Tally> tallies;

private:
    const char* soundFile = std::getenv("BATTLE_SOUND");
    const double usualStep = GameScene::step;
};

TEST_F(WholeBattles, EndAndLeaveNothingBehind) {
    const int first = Setting("FIRST_BATTLE", 0), count = Setting("BATTLES", 4);
    double played = 0, meant = 0;  // to be won
    float winIndex = 0.5f;         // goes on from battle to battle
    const std::clock_t begin = std::clock();
    for (int number = first; number < first + count && !HasFatalFailure(); ++number) {
        NumberedGame numbered(number, winIndex);
        AddSounds();
        const Objects objects = CountObjects();
        Play(numbered.game, number);
        if (HasFatalFailure()) break;
        EXPECT_EQ(Added(objects, CountObjects()), "") << "left behind by battle " << number;
        EXPECT_EQ(GameController::Instance()->GetGameAmount(), 10 * numbered.player.arena + 1);
        played += Time::Now();
        meant += HumanLikeBotController::Instance()->GetTargetWinRate(numbered.player.arena);
        winIndex = HumanLikeBotController::Instance()->GetWinIndex();
    }
    const double seconds = double(std::clock() - begin) / CLOCKS_PER_SEC;
    std::printf("%d battles, %.0f times real time\n", count, played / seconds);
    for (const auto& [kind, tally] : tallies)
        std::printf("%s: %d of %d won, %d of them without losing anybody\n", kind.c_str(), tally.won, tally.battles,
                    tally.unscathed);
    std::printf("%.0f were meant to be won\n", meant);
}

// In each of these one castle is so fast that it arrives on the steep ground in the middle.
TEST_F(WholeBattles, BeginUpright) {
    for (int number : {347, 2141, 2551}) {
        NumberedGame numbered(number);
        Begin(numbered.game, number);
    }
}

// Whatever the menu has drawn before. A change that shall change nothing can be checked against yesterday's battles.
TEST_F(WholeBattles, AreEqualWhereTheirSeedsAre) {
    constexpr int number = 6;
    std::string first;
    for (int time = 0; time < 2 && !HasFatalFailure(); ++time) {
        NumberedGame numbered(number);
        for (int i = 0; i < time; ++i) Random::Value();
        told.clear();
        Play(numbered.game, number);
        if (time == 0) first = told;
    }
    EXPECT_EQ(told, first);
}

// The first battle is taught by a hand that pulls. Whoever does the same wins.
TEST_F(WholeBattles, AreWonByNewPlayersWhoFollowTheHand) {
    const PlayerFolder folder;
    Random::Seed(1);
    GameScene game([](SaveController& save) {
        save.Save("TutorialIndex", false, 0);
        save.Save("GameElementTutorialIndex", false, 0);
    });
    auto aim = ProjectileController::Instance();
    const Vec2 wayOfTheHand = aim->tutorialAimPointer->Get<PullingHand>()->way;
    bool isHandSeen = false;
    for (int turn = 0; turn < 12 && !game.battle->endedMatch; ++turn) {
        game.PlayUntil(60, [&] { return game.IsPlayersTurn() || game.battle->endedMatch; });
        isHandSeen |= aim->tutorialAimPointer->IsActiveInHierarchy();
        game.Pull(wayOfTheHand);
        game.LetGo(wayOfTheHand);
    }
    EXPECT_TRUE(isHandSeen);
    EXPECT_TRUE(game.battle->endedMatch);
    auto health = CastleHealthController::Instance();
    EXPECT_TRUE(UnitsController::Instance()->enemyUnits.empty() ||
                health->enemyHealthFactor < health->playerHealthFactor / 2)
        << "the enemy's castle stands at " << health->enemyHealthFactor << ", the player's at "
        << health->playerHealthFactor;
    const auto best = MVPTracker::Instance()->GetMVP(PlayingSide::Player);
    ASSERT_TRUE(best);
    EXPECT_GT(best->totalPoints, 0);
}

}  // namespace
