#pragma once
#include "core/save/compute_data.h"
#include "core/save/salvage.h"
#include "engine/base/log.h"
#include "engine/object/component.h"
#include "sdk/cloud_storage.h"

namespace Mistvale {

// Owns the save document. What one frame changes reaches the device together, so that nothing is
// paid without its mark, whatever kills the game. The cloud gets it a second later, but not more
// often than its cool-down allows; when the game is left or something was paid for, at once. At the start the newer of
// both copies wins. A cloud that can't be asked, or a copy that was tampered with, keeps the game from starting:
// nothing is ever written over what nobody has read. A copy that nobody can read is put aside.
class GameDataManager : public Component {
public:
    // The first one stays through all scenes; later ones remove themselves.
    static Ref<GameDataManager> Instance() { return instance; }

    // Set by the boot before Init.
    CloudStorage::Player player;
    std::unique_ptr<GameData> data;

    Task<> Init();
    // Goes on with this document. Init does so once it has found the player's newest one.
    void BeginWith(GameData document, bool isProtected = true);
    bool IsInit() const { return isInit; }
    bool CloudDataLoaded() const { return isCloudDataLoaded; }
    bool CloudDataSecurity() const { return isCloudDataSecure; }

    void SetInt(const std::string& key, int value);
    void SetFloat(const std::string& key, float value);
    void SetString(const std::string& key, const std::string& value);
    int GetInt(const std::string& key, int absent = 0) { return data->GetInt(key, absent); }
    float GetFloat(const std::string& key, float absent = 0) { return data->GetFloat(key, absent); }
    std::string GetString(const std::string& key, const std::string& absent = "") {
        return data->GetString(key, absent);
    }
    bool HasKey(const std::string& key) const { return data->HasKey(key); }
    void DeleteKey(const std::string& key) {
        if (!HasKey(key)) return;
        data->DeleteKey(key);
        SaveToLocal();
    }

    // Any value as JSON text, in an envelope if it is worth money. It must be read in the
    // same way as it was written. One that is damaged is logged, and gives what can still be
    // read of it, or else what an absent one gives: it never stops who asks.
    template <class T>
    void Save(const std::string& key, const T& value, bool needCompute);
    template <class T>
    T Load(const std::string& key, bool needCompute, T absent = {});

    void SaveToLocal(bool saveToCloud = true);
    void SaveToCloud();
    void SaveToCloudWithCooldown();
    bool IsCloudSaveCoolDown() const;
    // Forgets all that this device knows, and ends the game. The cloud keeps its copies.
    void ClearCloudData();

    void OnWoken() override;
    void OnFrame() override;
    void OnDestroyed() override { WriteToDevice(); }

private:
    // At the end of a frame, which may have changed twenty values: the document is long.
    void WriteToDevice();

    // What the cloud has told: the document, or why there is none.
    struct Copy {
        CloudStorage::Loaded::Outcome outcome;
        GameData data;
    };
    Task<Copy> LoadCloud(std::string key, bool isSigned);
    GameData LoadLocal(const std::string& key);
    Task<bool> HasFlag(std::string key);
    void Refuse();

    static Ref<GameDataManager> instance;
    int saveCloudCooldown = 180;
    float saveCloudTimer = 0;
    double lastSaveCloudTime = -1;  // never
    bool isInit = false, hasChange = false, isWritten = true, isCloudDataLoaded = false, isCloudDataSecure = true;
};

template <class T>
void GameDataManager::Save(const std::string& key, const T& value, bool needCompute) {
    std::string text = ToText(value);
    if (needCompute) text = ToText(ComputeData<T>{value, ComputeSaltedHashV2(text, player.openId)});
    SetString(key, text);
}

template <class T>
T GameDataManager::Load(const std::string& key, bool needCompute, T absent) {
    std::string text = GetString(key);
    if (text.empty()) return absent;
    try {
        return needCompute ? FromText<ComputeData<T>>(text, key).data : FromText<T>(text, key);
    } catch (const JsonError& e) {
        Log::Error(std::string("A value of the save is damaged: ") + e.what());
    }
    try {
        const Json stored = Json::Parse(text);
        const Json* value = needCompute ? stored.Find("data") : &stored;
        if (value) Salvage::TryRead(*value, absent);
    } catch (const JsonError&) {
        // Nothing of it is left.
    }
    return absent;
}

}  // namespace Mistvale
