#include "field/combat/shots/kinds.h"

#include <map>

#include "core/known_things.h"
#include "field/combat/shots/bard_note_projectile.h"
#include "field/combat/shots/fairy_projectile.h"
#include "field/combat/shots/goo_splat_projectile.h"
#include "field/combat/shots/holy_bomb_projectile.h"
#include "field/combat/shots/ice_projectile.h"
#include "field/combat/shots/parachute_bomb_projectile.h"
#include "field/combat/shots/poison_projectile.h"

using Behaviour = Ref<Projectile>(Ref<SceneObject>);
Behaviour AddAirLaser, AddAirStrike, AddBoomerang, AddBreacher, AddBurster, AddCockroach, AddConfuser, AddCrow,
    AddGraviter, AddIceBlaster, AddInfection, AddJoker, AddMage, AddNapalm, AddPirate, AddPoisonIvy, AddRobot, AddSanta,
    AddSniperBall, AddSpike, AddSpikeHelper;

using Firing = std::unique_ptr<Volley>(Shot);
Firing FireBarragerBall, FireDirectLaser, FireLaserMan, FirePyro, FireVampire;

namespace {

template <class Kind>
Ref<Projectile> Add(Ref<SceneObject> shot) {
    return shot->Add<Kind>();
}

// All others fly, strike and leave like any ball.
const std::map<std::string, Behaviour*> behaviours{
    {"AirLaser", AddAirLaser},
    {"AirStrike", AddAirStrike},
    {"Bard", Add<BardNoteProjectile>},
    {"Boomerang", AddBoomerang},
    {"Breacher", AddBreacher},
    {"Burster", AddBurster},
    {"Cockroach", AddCockroach},
    {"Confuser", AddConfuser},
    {"Crow", AddCrow},
    {"Fairy", Add<FairyProjectile>},
    {"GooBall", Add<GooSplatProjectile>},
    {"Graviter", AddGraviter},
    {"Holy Bomb", Add<HolyBombProjectile>},
    {"IceBall", Add<IceProjectile>},
    {"IceBlasterProjectile", AddIceBlaster},
    {"Infection", AddInfection},
    {"Joker", AddJoker},
    {"Mage", AddMage},
    {"Napalm", AddNapalm},
    {"ParachuteBomb", Add<ParachuteBombProjectile>},
    {"Pirate", AddPirate},
    {"Poison Ball", Add<PoisonProjectile>},
    {"PoisonIvy", AddPoisonIvy},
    {"Robot", AddRobot},
    {"Santa", AddSanta},
    {"Sniper Ball", AddSniperBall},
    {"Spike", AddSpike},
    {"SpikeHelper", AddSpikeHelper},
};

const std::map<std::string, Firing*> firings{
    {"Barrager Ball", FireBarragerBall},
    {"DirectLaser", FireDirectLaser},
    {"LaserMan", FireLaserMan},
    {"Pyro", FirePyro},
    {"Vampire", FireVampire},
};

}  // namespace

void Shots::CheckNames() {
    const auto check = [](const auto& kinds) {
        for (const auto& [name, kind] : kinds) Known::Expect(Known::Projectile, name, "field/combat/shots/kinds.cpp");
    };
    check(behaviours);
    check(firings);
}

Ref<Projectile> Shots::AddBehaviour(const Ref<SceneObject>& shot, const std::string& kind) {
    auto found = behaviours.find(kind);
    return found == behaviours.end() ? shot->Add<Projectile>() : found->second(shot);
}

// A fan of balls and a beam of light are always the same.
bool Shots::GainsByAdrenalin(const ProjectileData& data) {
    return data.projectileName != "Barrager Ball" && data.projectileName != "DirectLaser";
}

std::unique_ptr<Volley> Shots::MakeVolley(Shot shot) {
    auto found = firings.find(shot.data->projectileName);
    return found == firings.end() ? std::make_unique<Volley>(std::move(shot)) : found->second(std::move(shot));
}
