// Starts that can't be: another game has the player's folder, or nobody can write to it.
#include "scenes/refused_start.h"

#include <gmock/gmock.h>

#include "engine/data/folder_lock.h"
#include "engine/data/paths.h"
#include "engine/ui/label.h"
#include "scenes/scenes.h"
#include "tests/scenes/player.h"

namespace {

class RefusedStart : public PlayerTest {
protected:
    RefusedStart() { DefineScenes(); }  // before its own: later tests load them by their number
    static void SeeRefusal(const char* scene, const std::string& reason) {
        Scene::Load(scene);
        Play(0.1);
        KeepShot(scene);
        std::string seen;
        for (const auto& label : SceneObject::FindAll<Label>()) seen += label->Text() + "\n";
        EXPECT_THAT(seen, testing::HasSubstr(reason));
    }
};

TEST_F(RefusedStart, TellsThatAnotherGameHasTheFolder) {
    const FolderLock other(Paths::UserData());
    EXPECT_FALSE(TakePlayersFolder());
    EXPECT_EQ(TakeErrors().size(), 1u);
    SeeRefusal("start_twice_title", "other window");
}

TEST_F(RefusedStart, TellsWhichFolderCannotBeWritten) {
    setenv("CASTLES_DATA", "/proc/nobody/writes/here", 1);
    EXPECT_FALSE(TakePlayersFolder());
    EXPECT_EQ(TakeErrors().size(), 1u);
    SeeRefusal("start_folder_title", "/proc/nobody");
}

TEST_F(RefusedStart, IsNoneWhenTheFolderIsFree) { EXPECT_TRUE(TakePlayersFolder()); }

}  // namespace
