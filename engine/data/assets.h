#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/base/class_state.h"
#include "engine/base/log.h"
#include "engine/base/type_name.h"
#include "engine/data/own_files.h"
#include "engine/data/paths.h"
#include "engine/data/record.h"
#include "engine/object/task.h"

// Things that are loaded by name and shared while somebody uses them: whoever holds one
// keeps it, and the last one to let go frees it. How a kind of thing is loaded is said once:
//
//     Assets<SoundClip>::loader = [](const std::string& name) { return LoadClip(name); };
//     std::shared_ptr<SoundClip> click = Assets<SoundClip>::Load("click");
//
// Records need no loader, they are in a file of that name: Assets<EffectList>::Load("config/effects"). A record that
// wants only a part of its file says so, or the log tells what nobody asks for:
//
//     static constexpr bool IsPart = true;
template <class T>
class Assets {
public:
    // Gives none when there is no such thing.
    static inline std::function<std::shared_ptr<T>(const std::string& name)> loader = [](const std::string& name) {
        std::shared_ptr<T> record;
        if constexpr (records::Record<T>) {
            std::string file = name + ".json";
            constexpr bool isPart = requires { T::IsPart; };
            if (auto text = ReadResource(file)) record = std::make_shared<T>(FromOwnFile<T>(*text, file, isPart));
        }
        return record;
    };

    // A missing one is an error in the log, and none. The game doesn't go on without a record that it came with.
    static std::shared_ptr<T> Load(const std::string& name) {
        if (auto shared = loaded[name].lock()) return shared;
        std::shared_ptr<T> fresh;
        Log::Guard("Loading " + name, [&] {
            fresh = loader(name);
            if (!fresh) throw std::runtime_error("there is no " + TypeName(typeid(T)) + " of this name");
        });
        if (records::Record<T> && !fresh) OwnFiles::onUnreadable();
        loaded[name] = fresh;
        return fresh;
    }

    // A record that is asked for again and again: it is read once, and kept as long as the game runs.
    static const T& Keep(const char* name) {
        auto& mine = (*kept)[name];
        if (!mine) mine = Load(name);
        if (!mine) mine = std::make_shared<T>();
        return *mine;
    }

    // Loads it between two frames: `IsDone()` says when, `co_await` gives it.
    static Task<std::shared_ptr<T>> LoadLater(std::string name) {
        if (auto shared = loaded[name].lock()) co_return shared;
        co_await NextFrame();
        co_return Load(name);
    }

private:
    static inline std::map<std::string, std::weak_ptr<T>> loaded;
    static inline ClassState<std::map<std::string, std::shared_ptr<T>>> kept;
};
