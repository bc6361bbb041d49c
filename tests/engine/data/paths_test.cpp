#include "engine/data/paths.h"

#include <gtest/gtest.h>

#include "tests/engine/data/player_folder.h"

namespace fs = std::filesystem;

namespace {

// Who knows the player's id may ask the service in their place, and folders there are called by it.
TEST(PlayersFolder, IsClosedToEverybodyElse) {
    struct Case {
        const char* folder;
        int before, after;  // 0: it isn't there
    };
    for (const Case& c :
         {Case{"new", 0, 0700}, {"open", 0755, 0700}, {"read-only", 0555, 0500}, {"of all users", 01777, 01777}}) {
        const PlayerFolder player;
        if (c.before) {
            fs::create_directory(player.path);
            fs::permissions(player.path, fs::perms(c.before));
        }
        EXPECT_EQ(Paths::UserData(), player.path);
        EXPECT_EQ(int(fs::status(player.path).permissions()), c.after) << c.folder;
    }
}

}  // namespace
