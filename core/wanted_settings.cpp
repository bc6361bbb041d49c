#include "core/wanted_settings.h"

#include <algorithm>
#include <charconv>
#include <stdexcept>

#include "core/game_settings.h"

using namespace Ravelok;

namespace {

template <class Value>
constexpr const char* valuesOf = "a number";
template <>
constexpr const char* valuesOf<bool> = "true or false";
template <>
constexpr const char* valuesOf<int> = "a whole number";
template <>
constexpr const char* valuesOf<std::string> = "a text";

bool Read(const std::string& text, bool& value) {
    value = text == "true";
    return value || text == "false";
}
bool Read(const std::string& text, std::string& value) {
    value = text;
    return true;
}
template <class Number>
bool Read(const std::string& text, Number& value) {
    const char* end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data(), end, value);
    return error == std::errc() && rest == end;
}

struct Switch {
    using Installing = std::function<void()>;

    template <class Settings, class Value>
    Switch(const char* name, Value Settings::*member)
        : name(name), values(valuesOf<Value>), install([member](const std::string& text) -> Installing {
              Value value{};
              if (!Read(text, value)) return {};
              return [member, value] {
                  Settings settings = *Settings::GetConfig();
                  settings.*member = value;
                  Settings::Install(settings);
              };
          }) {}

    std::string name;
    const char* values;                                     // that it takes
    std::function<Installing(const std::string&)> install;  // none for any other value
};

const std::vector<Switch> switches{
    {"BattleSettings.useRoundsAndShotsLimitCombat", &BattleSettings::useRoundsAndShotsLimitCombat},
    {"BattleSettings.useFasterMatch", &BattleSettings::useFasterMatch},
    {"BattleSettings.roundsLimit", &BattleSettings::roundsLimit},
    {"DebugSettings.enableTestNotifications", &DebugSettings::enableTestNotifications},
    {"IAPStore.forceStoreUnlockedAtStart", &IAPStore::forceStoreUnlockedAtStart},
    {"IAPStore.validateRefunds", &IAPStore::validateRefunds},
    {"IAPStore.canBuyUnits", &IAPStore::canBuyUnits},
    {"BotConfig.advancedBots", &BotConfig::advancedBots},
    {"BotConfig.humanLikeBots", &BotConfig::humanLikeBots},
    {"BotConfig.winningBotsNeverUseRandomStrategy", &BotConfig::winningBotsNeverUseRandomStrategy},
    {"BotConfig.targetWinRateIndex", &BotConfig::targetWinRateIndex},
    {"ArenaConfig.specialLevels", &ArenaConfig::specialLevels},
    {"ArenaConfig.extraPowerUps", &ArenaConfig::extraPowerUps},
    {"LoginStreakConfig.dailyLogin", &LoginStreakConfig::dailyLogin},
    {"CastleBuilding.isTimedBuilding", &CastleBuilding::isTimedBuilding},
    {"ForgeFeatures.isPassTemporary", &ForgeFeatures::isPassTemporary},
    {"ForgeFeatures.passDayDuration", &ForgeFeatures::passDayDuration},
    {"ForgeFeatures.passRewardMultiplier", &ForgeFeatures::passRewardMultiplier},
    {"ForgeFeatures.pastCollectableRewards", &ForgeFeatures::pastCollectableRewards},
    {"NoRVsFeatures.isNoRvsTemporary", &NoRVsFeatures::isNoRvsTemporary},
    {"NoRVsFeatures.passDayDuration", &NoRVsFeatures::passDayDuration},
    {"NakamaServer.allowOfflineMode", &NakamaServer::allowOfflineMode},
    {"NakamaServer.disableNakama", &NakamaServer::disableNakama},
    {"NakamaServer.putObjectsFrameDelay", &NakamaServer::putObjectsFrameDelay},
    {"UnitProgression.timedUpgrading", &UnitProgression::timedUpgrading},
    {"DeckConfig.deckSize", &DeckConfig::deckSize},
    {"FasterLowerArenaProgression.isFasterLowerArenaProgression",
     &FasterLowerArenaProgression::isFasterLowerArenaProgression},
    {"PiggyBankRemoteConfig.unlockAtArenaIndex", &PiggyBankRemoteConfig::unlockAtArenaIndex},
    {"PiggyBankRemoteConfig.instantFillThePiggyBank", &PiggyBankRemoteConfig::instantFillThePiggyBank},
    {"MonetizationEventsConfig.unlockAtArenaIndex", &MonetizationEventsConfig::unlockAtArenaIndex},
    {"EconomySettings.useNewEconomyForFreeRewards", &EconomySettings::useNewEconomyForFreeRewards},
    {"EconomySettings.useNewEconomyForIAPs", &EconomySettings::useNewEconomyForIAPs},
    {"EconomySettings.useNewInstantUpgradeGemPricing", &EconomySettings::useNewInstantUpgradeGemPricing},
    {"GeneralSettings.enableSupport", &GeneralSettings::enableSupport},
    {"GeneralSettings.supportLink", &GeneralSettings::supportLink},
    {"MatchMakingSettings.enableGlobalLeaderboardMatchMaking",
     &MatchMakingSettings::enableGlobalLeaderboardMatchMaking},
    {"MatchMakingSettings.botUsePlayersProfile", &MatchMakingSettings::botUsePlayersProfile},
    {"MatchMakingSettings.availableAtArenaIndex", &MatchMakingSettings::availableAtArenaIndex},
    {"MatchMakingSettings.leaderboardFetchCount", &MatchMakingSettings::leaderboardFetchCount},
    {"MatchMakingSettings.trophySearchGap", &MatchMakingSettings::trophySearchGap},
    {"MatchMakingSettings.minResultsBeforeFallback", &MatchMakingSettings::minResultsBeforeFallback},
    {"MatchMakingSettings.maxTrophyDifference", &MatchMakingSettings::maxTrophyDifference},
    {"MatchMakingSettings.easyMatchLowerBound", &MatchMakingSettings::easyMatchLowerBound},
    {"MatchMakingSettings.hardMatchUpperBound", &MatchMakingSettings::hardMatchUpperBound},
    {"MatchMakingSettings.difficultyMatchWeight", &MatchMakingSettings::difficultyMatchWeight},
};

std::string AllNames() {
    std::string names;
    for (const Switch& known : switches) names += "\n  " + known.name;
    return names;
}

}  // namespace

void WantedSettings::Add(const std::string& words) {
    const size_t equals = words.find('=');
    const std::string name = words.substr(0, equals);
    const auto found = std::ranges::find(switches, name, &Switch::name);
    if (found == switches.end())
        throw std::invalid_argument("No switch is called \"" + name + "\". There are:" + AllNames());
    const std::string value = equals == std::string::npos ? "" : words.substr(equals + 1);
    auto install = found->install(value);
    if (!install) throw std::invalid_argument(name + " takes " + found->values + ", and not \"" + value + "\"");
    wanted->push_back(std::move(install));
}

void WantedSettings::Install() {
    for (const auto& install : *wanted) install();
}
