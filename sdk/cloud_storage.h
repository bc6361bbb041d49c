#pragma once
#include <string>

#include "engine/object/task.h"

namespace Mistvale {

// One text for each player and key on the makers' servers, so that a save follows its
// player. A text can be signed: its envelope then shows when somebody has changed it, or
// brought it over from another player.
class CloudStorage {
public:
    // Who plays. Without both, nothing can be loaded or saved.
    struct Player {
        std::string appId, openId;
        bool IsKnown() const { return !appId.empty() && !openId.empty(); }
    };

    struct Loaded {
        enum class Outcome {
            Success,
            NoData,       // nothing is stored: a fresh value may be written
            Failure,      // nobody knows what is stored: it must not be overwritten
            Unreadable,   // an answer, but no text of ours: the data is what came
            Manipulated,  // the signature is wrong; the data is there to be looked into
            LostKey       // it was signed with a key that this device has lost: nobody can tell
        };
        Outcome outcome = Outcome::Failure;
        std::string data;
    };

    static Task<Loaded> Load(Player player, std::string key);
    static Task<Loaded> LoadAndVerify(Player player, std::string key);
    static Task<bool> Save(Player player, std::string key, std::string data);
    static Task<bool> SignAndSave(Player player, std::string key, std::string data);
    // Side paths for saves that could not be read, or were tampered with.
    static Task<bool> SaveBadData(Player player, std::string data);
    static Task<bool> SaveTamperedData(Player player, std::string data);

    static std::string GetSignature(const std::string& message, const std::string& userId);

private:
    static Task<bool> SaveTo(Player player, std::string path, std::string data);
};

}  // namespace Mistvale
