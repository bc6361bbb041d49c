#include "core/save/game_data_manager.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/save/long_text.h"
#include "engine/app/application.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/data/preferences.h"
#include "engine/object/scene.h"
#include "sdk/desktop_implementation.h"
#include "sdk/remote_config.h"

namespace Mistvale {
namespace {

constexpr const char* oldestLocalKey = "LocalGameData";
constexpr const char* localKey = "LocalGameComputeData";
constexpr const char* oldestCloudKey = "CloudGameData";
constexpr const char* olderCloudKey = "CloudGameComputeData";
constexpr const char* cloudKey = "CloudGameComputeDataV2";
constexpr const char* leaderboardKey = "WeeklyLeaderboardPlayersData";
constexpr float saveCloudDelay = 1;
using Outcome = CloudStorage::Loaded::Outcome;

// Whoever wants this copy to win may have written any version into it. It still has to grow with each change.
GameData Read(const std::string& text, const std::string& key) {
    auto copy = FromText<GameData>(text, key);
    copy.Version = std::clamp<int64_t>(copy.Version, 0, INT64_MAX / 2);
    return copy;
}

}  // namespace

Ref<GameDataManager> GameDataManager::instance;

void GameDataManager::OnWoken() {
    if (instance) return Destroy(Ref<SceneObject>(Object()));
    instance = this;
    Scene::KeepThroughLoads(Object());
    // Leaving and coming back are both good moments: who knows whether there will be another.
    Application::onPaused.Add(this, [this](bool) { SaveToCloud(); });
    Application::onQuit.Add(this, &GameDataManager::SaveToCloud);
    Preferences::onWriting.Add(this, &GameDataManager::WriteToDevice);
}

Task<bool> GameDataManager::HasFlag(std::string key) {
    auto loaded = co_await CloudStorage::Load(player, key);
    if (loaded.outcome == Outcome::Failure) isCloudDataLoaded = false;
    co_return loaded.outcome == Outcome::Success;
}

Task<GameDataManager::Copy> GameDataManager::LoadCloud(std::string key, bool isSigned) {
    auto asked = isSigned ? CloudStorage::LoadAndVerify(player, key) : CloudStorage::Load(player, key);
    CloudStorage::Loaded loaded = co_await asked;
    Copy copy{loaded.outcome, {}};
    if (loaded.data.empty()) co_return copy;
    try {
        if (copy.outcome != Outcome::Unreadable) copy.data = Read(loaded.data, key);
    } catch (const JsonError& e) {
        Log::Error(e.what());
        if (copy.outcome == Outcome::Success) copy.outcome = Outcome::Unreadable;
    }
    // It may still be somebody's progress: nobody writes over it before it is put aside. Only the service itself can do
    // that, and no login page that has answered in its place.
    if (copy.outcome == Outcome::Unreadable && !co_await CloudStorage::SaveBadData(player, loaded.data))
        copy.outcome = Outcome::Failure;
    co_return copy;
}

GameData GameDataManager::LoadLocal(const std::string& key) {
    std::string text = LongText::Load(key);
    Log::Info(Format("[GameDataManager] load game data success,has value?: {0}", !text.empty()));
    if (text.empty()) return {};
    try {
        return Read(text, key);
    } catch (const JsonError& e) {
        Log::Error(std::string("[GameDataManager] local data load fail! ") + e.what());
        CloudStorage::SaveBadData(player, text);
        return {};
    }
}

Task<> GameDataManager::Init() {
    saveCloudCooldown = RemoteConfig::Instance().GetCustomInt("SaveCloudCooldown", 180);
    isCloudDataLoaded = isCloudDataSecure = true;
    // All are asked at once: the player waits for the slowest answer, not for their sum.
    Task<bool> flag = HasFlag("ComputeData"), flagV2 = HasFlag("ComputeDataV2");
    Task<Copy> signedCopy = LoadCloud(cloudKey, true);
    bool isProtected = co_await flag, isProtectedV2 = co_await flagV2;
    Copy cloud = co_await signedCopy;
    if (!isCloudDataLoaded) co_return;
    // An older copy only counts where there is no newer one. The flags say which, but they
    // may be missing after a first session whose uploads failed: of the device's two copies
    // the newer one is taken whatever they say.
    if ((cloud.outcome == Outcome::Success || cloud.outcome == Outcome::NoData) && cloud.data.Version == 0)
        cloud = co_await LoadCloud(isProtected || isProtectedV2 ? olderCloudKey : oldestCloudKey, false);
    if (cloud.outcome == Outcome::Failure) {
        Log::Warning("Cloud data load fail");
        isCloudDataLoaded = false;
        co_return;
    }
    if (cloud.outcome == Outcome::Manipulated) {
        CloudStorage::SaveTamperedData(player, ToText(cloud.data));
        co_return Refuse();
    }

    GameData local = LoadLocal(localKey), oldest = LoadLocal(oldestLocalKey);
    bool isOldest = local.Version < oldest.Version;
    if (isOldest) local = std::move(oldest);
    // The device's own copy goes on for one that nobody can read. Without it, beginning anew is for the player to say.
    if (cloud.outcome == Outcome::Unreadable && local.Version == 0) co_return Refuse();
    // Nobody can vouch for a copy whose key is lost: the device's own holds, if there is one.
    bool isKeyLost = cloud.outcome == Outcome::LostKey;
    if (isKeyLost && local.Version > 0) cloud.data = {};
    if (std::string players = cloud.data.GetString(leaderboardKey); !players.empty())
        local.SetString(leaderboardKey, players);
    BeginWith(local.Version < cloud.data.Version ? std::move(cloud.data) : std::move(local),
              isProtectedV2 && !isOldest && !isKeyLost);
}

void GameDataManager::Refuse() {
    isCloudDataSecure = false;
    if (!data) data = std::make_unique<GameData>();
}

void GameDataManager::BeginWith(GameData document, bool isProtected) {
    data = std::make_unique<GameData>(std::move(document));
    if (!isProtected) ProtectValues(*data, player.openId);
    isInit = true;
    SaveToLocal(true);
    SaveToCloud();
    for (const char* flag : {"ComputeData", "ComputeDataV2"}) CloudStorage::Save(player, flag, "true");
}

void GameDataManager::SetInt(const std::string& key, int value) {
    if (value == GetInt(key)) return;
    data->SetInt(key, value);
    SaveToLocal();
}

void GameDataManager::SetFloat(const std::string& key, float value) {
    float before = GetFloat(key);
    if (std::abs(value - before) < std::max(1e-6f * std::max(std::abs(value), std::abs(before)), 1e-44f)) return;
    data->SetFloat(key, value);
    SaveToLocal();
}

void GameDataManager::SetString(const std::string& key, const std::string& value) {
    if (value == GetString(key)) return;
    data->SetString(key, value);
    SaveToLocal();
}

void GameDataManager::SaveToLocal(bool saveToCloud) {
    if (!isInit) return;
    ++data->Version;
    isWritten = false;
    if (saveToCloud) SaveToCloudWithCooldown();
}

void GameDataManager::WriteToDevice() {
    if (isInit && !std::exchange(isWritten, true)) LongText::Save(localKey, ToText(*data));
}

void GameDataManager::SaveToCloud() {
    if (!isInit) return;
    hasChange = false;
    lastSaveCloudTime = Time::UnscaledNow();
    data->Version += 10;
    SaveToLocal(false);
    CloudStorage::SignAndSave(player, cloudKey, ToText(*data));
}

void GameDataManager::SaveToCloudWithCooldown() {
    hasChange = true;
    saveCloudTimer = saveCloudDelay;
}

bool GameDataManager::IsCloudSaveCoolDown() const {
    return lastSaveCloudTime >= 0 && Time::UnscaledNow() - lastSaveCloudTime < saveCloudCooldown;
}

void GameDataManager::ClearCloudData() {
    isInit = false;
    Impl::DesktopImplementation::ForgetPlayer();
    Application::Quit();
}

void GameDataManager::OnFrame() {
    if (!isInit || !hasChange) return;
    saveCloudTimer -= Time::UnscaledDelta();
    if (saveCloudTimer <= 0 && !IsCloudSaveCoolDown()) SaveToCloud();
}

}  // namespace Mistvale
