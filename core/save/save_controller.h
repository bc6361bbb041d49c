#pragma once
#include "core/persistent_singleton.h"
#include "core/save/game_data_manager.h"

// The one door to the save for all of the game: any value under a key.
class SaveController : public PersistentSingleton<SaveController> {
public:
    bool Exists(const std::string& key) const { return Manager().HasKey(key); }
    void Delete(const std::string& key) { Manager().DeleteKey(key); }

    template <class T>
    T Load(const std::string& key, bool needCompute, T absent = {}) {
        return Manager().Load<T>(key, needCompute, std::move(absent));
    }
    template <class T>
    void Save(const std::string& key, bool needCompute, const T& value) {
        Manager().Save(key, value, needCompute);
    }

private:
    static Mistvale::GameDataManager& Manager() { return *Mistvale::GameDataManager::Instance(); }
};
