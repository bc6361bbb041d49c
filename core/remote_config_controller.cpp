#include "core/remote_config_controller.h"

#include "core/game_settings.h"
#include "core/wanted_settings.h"
#include "engine/object/scene.h"

using namespace Ravelok;

namespace {

template <class... Settings>
void InstallAll() {
    (Settings::Init(), ...);
}

}  // namespace

void RemoteConfigController::OnWoken() {
    InstallAll<BattleSettings, IAPStore, BotConfig, ArenaConfig, CastleBuilding, ForgeFeatures, NoRVsFeatures,
               NakamaServer, FasterLowerArenaProgression, MonetizationEventsConfig, PiggyBankRemoteConfig,
               DebugSettings, GeneralSettings, UnitProgression, DeckConfig, EconomySettings, MatchMakingSettings>();
    WantedSettings::Install();
    Scene::KeepThroughLoads(Object());
}
