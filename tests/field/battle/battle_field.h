#pragma once
#include "core/game_settings.h"
#include "core/save/save_controller.h"
#include "engine/base/class_state.h"
#include "engine/data/preferences.h"
#include "engine/math/random.h"
#include "field/battle/battle_controller.h"
#include "field/battle/faster_match_ab.h"
#include "field/battle/roster/units_controller.h"
#include "field/battle/rounds_and_shots_limit.h"
#include "field/battle/turn_clock.h"
#include "field/battlefield/camera_controller.h"
#include "field/battlefield/map_controller.h"
#include "field/bots/enemy_aim_controller.h"
#include "field/castle/castle_maker.h"
#include "field/castle/castle_manager.h"
#include "field/castle/damage/castle_health_controller.h"
#include "field/castle/drive/castle_move_controls.h"
#include "field/castle/drive/castle_movement.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/units/agent.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/bot_controller.h"
#include "player/career/game_controller.h"
#include "player/career/special_offer_wins_controller.h"
#include "player/career/win_lose_controller.h"
#include "player/catalogue/so_holder.h"
#include "player/catalogue/unit_data.h"
#include "player/catalogue/units_holder.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"
#include "tests/engine/data/player_folder.h"
#include "tests/engine/object/world.h"

// A battle whose castles are mere outlines and whose soldiers only stand there. Shots are told to it by hand.
class BattleFieldTest : public WorldTest {
protected:
    BattleFieldTest() {
        auto saves = SceneObject::Create("Save")->Add<Mistvale::GameDataManager>();
        saves->data = std::make_unique<Mistvale::GameData>();
        saves->Object()->Add<SaveController>();
        Ravelok::BattleSettings::Init();
        MakeCamera();
        StartAll<SOHolder, CurrencyController, ArenaProgressionController, TutorialController, GameController,
                 UnitsHolder, CardController, UnitsController, RoundsAndShotsLimit, FasterMatchAB, CastleMoveControls,
                 MapController, WinLoseController, BotController, ProjectileController, CastleHealthController,
                 EnemyAimController, SpecialOfferWinsController, BattleController>();
        TutorialController::Instance()->tutorialIndex = 20;
        TutorialController::Instance()->gameElementTutorialIndex = 3;
        GameController::Instance()->gameSection = GameSection::inGame;
        MapController::Instance()->rightBound = MakeObject({60, 0});
        battle = BattleController::Instance();
        battle->clock->maxTimeForTurn = 30;
        MakeCastle(PlayingSide::Player, -15);
        MakeCastle(PlayingSide::Enemy, 15);
        for (int i = 0; i < 2; ++i) {
            AddSoldier(PlayingSide::Player);
            AddSoldier(PlayingSide::Enemy);
        }
        RoundsAndShotsLimit::Instance()->SetRounds(12);
        GlobalEvents::onTurnEnd.Add(Ref<BattleController>(battle),
                                    std::function<void(PlayingSide)>([this](PlayingSide side) {
                                        endedTurns.push_back(side);
                                        EXPECT_EQ(side, battle->CurrentSide());
                                    }));
        GlobalEvents::onTurnStart.Add(Ref<BattleController>(battle),
                                      std::function<void(PlayingSide)>([this](PlayingSide side) {
                                          startedTurns.push_back(side);
                                          startTimes.push_back(Time::Now());
                                      }));
    }
    ~BattleFieldTest() override {
        Random::ForgetScript();
        Frame::Reset();
        Preferences::CloseDevice();
        RestartProcess();
    }

    static Ref<SceneObject> MakeObject(Vec2 at, Ref<SceneObject> parent = nullptr) {
        auto object = SceneObject::Create("Thing", parent);
        object->transform.SetPosition(at);
        return object;
    }
    static Ref<Agent> AddSoldier(PlayingSide side) {
        static UnitData kind;
        auto object = MakeObject({side == PlayingSide::Player ? -15.f : 15.f, 1});
        object->SetActive(false);  // it has no figure that could move
        auto soldier = object->Add<Agent>();
        soldier->meshHolder = MakeObject({}, object);
        soldier->playingSide = side;
        soldier->unitData = &kind;
        auto units = UnitsController::Instance();
        (side == PlayingSide::Player ? units->playerUnits : units->enemyUnits).push_back(soldier);
        return soldier;
    }

    void BeginTurn(PlayingSide side) {
        battle->currentPlayerIndex = int(side);
        // The enemy's castle stays where it is, unless a test says otherwise.
        MapController::Instance()->isWaterArena = true;
        if (side == PlayingSide::Enemy) Random::Script({1});
        battle->TriggerBattle();
    }
    void Shoot(int projectiles = 1) {
        battle->TriggerShoot();
        battle->AddProjectileToAmount(nullptr, projectiles);
    }
    static void PlayFor(double seconds) { Frames(int(seconds * 64 + 0.5)); }

    Ref<BattleController> battle;
    std::vector<PlayingSide> startedTurns, endedTurns;
    std::vector<double> startTimes;

private:
    PlayerFolder folder;

    template <class... Controllers>
    static void StartAll() {
        (SceneObject::Create("Controller")->Add<Controllers>()->Init(), ...);
    }
    static void MakeCamera() {
        SceneObject::Create("Camera")->Add<Camera>()->Object()->tag = "MainCamera";
        auto view = SceneObject::Create("View")->Add<VirtualCamera>();
        auto controller = SceneObject::Create("Controller")->Add<CameraController>();
        controller->targetCamera = view;
        controller->Init();
    }
    void MakeCastle(PlayingSide side, float x) {
        auto castle = MakeObject({x, 0});
        auto maker = castle->Add<CastleMaker>();
        for (Vec2 corner : {Vec2(-2, 0), Vec2(2, 4)}) maker->bounds.push_back(MakeObject(Vec2(x, 0) + corner, castle));
        auto manager = castle->Add<CastleManager>();
        manager->playingSide = side;
        manager->castleMaker = maker;
        manager->bottomPoint = MakeObject({x, 0}, castle);
        auto wheels = MakeObject({x, 0})->Add<CastleMovement>();
        wheels->SetEnabled(false);
        wheels->canMoveLeft = wheels->canMoveRight = true;
        battle->castles[size_t(side)] = manager;
        battle->castleMovers[size_t(side)] = wheels;
    }
};
