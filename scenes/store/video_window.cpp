#include "scenes/store/video_window.h"

#include "engine/draw/camera.h"
#include "engine/draw/renderers.h"
#include "engine/motion/animator.h"
#include "engine/particles/particle_system.h"
#include "engine/physics/box_collider.h"
#include "field/battle/roster/clickable_agent.h"
#include "field/combat/units/agent.h"
#include "field/combat/units/agent_health.h"
#include "field/combat/units/unit_animation_manager.h"
#include "field/combat/units/unit_arm_ik.h"
#include "home/store/offers/duck_game.h"
#include "scenes/kit/stage.h"
#include "scenes/kit/ui.h"
#include "scenes/units/unit_figure.h"
#include "sdk/ads/film_ad.h"
#include "sdk/ads/film_interstitial.h"
#include "sdk/ads/iaa.h"
#include "ui/motion/infinite_pulse.h"

using namespace Mistvale::IAA;
using namespace Mistvale::IAA::Impl;

namespace {

constexpr Vec2 stagePlace{3000, 3000};  // where no other camera looks
constexpr float stageHeight = 10, ground = -3.7f;
constexpr int filmWidth = 1600, filmHeight = 800;

// One of the soldiers off duty: only the figure and its moves.
Ref<UnitAnimationManager> AddActor(const char* name, Ref<SceneObject> set, Vec2 at, int state) {
    auto figure = MakeUnit(name);
    Destroy(Ref<Component>(figure->Get<ClickableAgent>()));
    Destroy(Ref<Component>(figure->Get<AgentHealth>()));
    Destroy(Ref<Component>(figure->Get<Agent>()));
    Destroy(Ref<Component>(figure->Get<BoxCollider>()));
    auto actor = Instantiate(figure, set);
    Destroy(figure);
    actor->transform.SetLocalPosition(at);
    actor->transform.SetLocalScale(Vec3(at.x > 0 ? -1 : 1, 1, 1));
    auto moves = actor->Get<UnitAnimationManager>();
    moves->animator->Set("StateIndex", float(state));
    moves->animator->Trigger("ChangeState");
    return moves;
}

Ref<ParticleSystem> AddConfetti(Ref<SceneObject> set) {
    auto object = SceneObject::Create("Confetti", set);
    object->transform.SetLocalPosition({0, stageHeight / 2 + 1, 0});
    auto confetti = object->Add<ParticleSystem>();
    confetti->emitter = {.picture = "effects/paper",
                         .duration = 2.5f,
                         .rate = 70,
                         .shape = Emitter::Shape::Box,
                         .extent = {20, 1},
                         .direction = -90,
                         .spread = 25,
                         .life = {3, 4},
                         .speed = {2, 4},
                         .size = {0.25f, 0.45f},
                         .angle = {0, 360},
                         .spin = {-260, 260},
                         .tintFrom = Palette::Coins,
                         .tintTo = Color::Hex(0xE45CC8),
                         .gravity = 1};
    object->Add<ParticleRenderer>()->order = 40;
    return confetti;
}

Ref<Camera> MakeStage() {
    const auto [camera, set] = Stage::Make("Film", stagePlace, stageHeight, filmWidth, filmHeight);
    AddSprite("screens/key", set, {}, stageHeight, -10);

    auto game = set->Add<DuckGame>();
    using Moves = UnitAnimationManager;
    game->first = AddActor("pirate", set, {-7, ground}, Moves::Idle);
    game->second = AddActor("santa", set, {7, ground}, Moves::Idle);
    auto bard = AddActor("bard", set, {-3.4f, ground + 0.5f}, 2);
    auto joker = AddActor("joker", set, {0.1f, ground + 0.45f}, Moves::Training);
    joker->gun->SetActive(false);
    joker->unitArmIK->ikStrength = 0;
    joker->jumpRope->SetActive(true);
    auto vampire = AddActor("vampire", set, {3.6f, ground + 0.5f}, 0);
    game->everybody = {game->first, game->second, bard, joker, vampire};
    game->confetti = AddConfetti(set);
    game->duck = AddSprite("projectiles/toy_duck", set, {-7, ground + 2}, 1.1f, 30);
    return camera;
}

// A screen on which the film can be played.
Ref<Film> AddFilm(const char* name) {
    Ui screen = Ui::Screen(name, Sheet::Payment);
    auto film = screen.Add<Film>();
    film->makeStage = MakeStage;
    auto picture = screen.Picture("ui/white").Fill();
    picture->SetAspect(ImageView::Aspect::Cover);
    film->picture = picture;
    film->title = screen.Text("", 60).Hang(0, 0).At(56, 40).Size(1000, 90).Align(0);
    screen.Object()->SetActive(false);
    return film;
}

Made<::Button> AddLeaveButton(Ui screen) {
    return screen.IconButton("close", Look::Off).Hang(1, 1).At(-40, -32).Size(100, 100);
}

Ref<AbstractRewardedVideoAd> MakeRewardedVideo(const std::string&) {
    const auto film = AddFilm("Video");
    Ui screen(film->Object());
    auto ad = screen.Add<FilmAd>();
    ad->film = film;
    auto plate = screen.Panel("Countdown", Look::Inset).Hang(0.5f, 1).At(0, -32).Size(760, 100).Untouchable();
    ad->message = plate.Text("", 52).Fill(30, 6, 30, 6).Shrink(26);
    ad->leaveButton = AddLeaveButton(screen).OnClick(ad, &FilmAd::Leave).Object();
    auto collect = screen.Button(" ", Look::Primary).Hang(0.5f, 0).At(0, 50).Size(480, 140);
    collect.OnClick(ad, &FilmAd::Leave).Add<InfinitePulse>();
    collect.LeadsOut();
    ad->collectButton = collect.Object();
    ad->collectText = collect.Object()->GetInChildren<Label>(SceneObject::Inactive::Included);
    return ad;
}

Ref<AbstractInterstitialAd> MakeInterstitial(const std::string&) {
    const auto film = AddFilm("Interstitial");
    Ui screen(film->Object());
    auto ad = screen.Add<FilmInterstitial>();
    ad->film = film;
    AddLeaveButton(screen).OnClick(ad, &FilmInterstitial::Leave);
    return ad;
}

}  // namespace

void AddVideos() {
    IAA::device.makeRewardedVideo = MakeRewardedVideo;
    IAA::device.makeInterstitial = MakeInterstitial;
}
