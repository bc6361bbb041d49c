/*
 * Keeps preferences in an SQLite file and checks that they outlast closing, damage, other programs
 * and a killed process. Closing a store writes what is still pending, so tests close one in an
 * inner scope and open another to see what the file really holds. The folder lock is tested here
 * too, against a forked process.
 */
#include "engine/data/preferences.h"

#include <signal.h>
#include <sqlite3.h>
#include <sys/wait.h>
#include <unistd.h>

#include <thread>

#include "engine/data/folder_lock.h"
#include "engine/data/paths.h"
#include "tests/engine/object/world.h"

namespace fs = std::filesystem;

namespace {

class PreferencesTest : public WorldTest {
protected:
    PreferencesTest() { fs::create_directories(folder); }
    ~PreferencesTest() override { fs::remove_all(folder); }
    // In memory: what a killed process leaves behind is the same there, only sooner.
    fs::path folder = "/dev/shm/castles-preferences-" + std::to_string(getpid());
    // Built from folder, so it must stay declared after it.
    fs::path file = folder / "preferences.db";
};

TEST_F(PreferencesTest, RememberTypedValues) {
    {
        Preferences store(file);
        store.SetInt("coins", -5);
        store.SetFloat("volume", 0.1f);
        // Quotes and SQL in a key must be stored as plain characters.
        store.SetString("na'me\"; DROP TABLE preferences", "Köln\n");
        store.SetInt("gone", 1);
        store.Flush();
        // Deleted after the flush, so the file still has the key until closing writes the
        // deletion.
        store.Delete("gone");
        EXPECT_EQ(store.GetInt("coins"), -5);
    }
    Preferences store(file);
    EXPECT_EQ(store.GetInt("coins"), -5);
    EXPECT_EQ(store.GetFloat("volume"), 0.1f);
    EXPECT_EQ(store.GetString("na'me\"; DROP TABLE preferences"), "Köln\n");
    EXPECT_FALSE(store.Has("gone"));
    // Values keep their type: asking for a text where a number is stored gives the fallback.
    EXPECT_EQ(store.GetString("coins", "absent"), "absent");
    store.DeleteAll();
    store.Flush();
    EXPECT_FALSE(Preferences(file).Has("coins"));
}

TEST_F(PreferencesTest, BeginAnewWhenTheFileIsDamaged) {
    auto fill = [&] {
        Preferences store(file);
        // So many keys make the file longer than the 8192 bytes the second round leaves whole.
        for (int key = 0; key < 2000; ++key) store.SetInt("key" + std::to_string(key), key);
    };
    // Nothing of it is a store; its head is whole, but not what follows.
    for (size_t wholeBytes : {0, 8192}) {
        fill();
        std::string bytes = ReadFile(file).value();
        std::fill(bytes.begin() + std::ptrdiff_t(wholeBytes), bytes.end(), 'x');
        WriteFile(file, bytes);
        {
            Preferences store(file);
            // Opening reports the damage once, sets the old bytes aside as .damaged and goes on
            // with an empty store.
            EXPECT_EQ(TakeErrors().size(), 1u);
            EXPECT_FALSE(store.Has("key0"));
            store.SetInt("a", 1);
        }
        EXPECT_EQ(Preferences(file).GetInt("a"), 1);
        EXPECT_EQ(ReadFile(file.string() + ".damaged"), bytes);
    }
}

TEST_F(PreferencesTest, AreWrittenAnewWhenTheirDamageShowsLate) {
    {
        Preferences store(file);
        store.SetInt("coins", 250);
        for (int key = 0; key < 2000; ++key) store.SetInt("key" + std::to_string(key), key);
        store.Flush();
        // Deleting the keys leaves free pages in the file, which the damage below needs.
        for (int key = 0; key < 2000; ++key) store.Delete("key" + std::to_string(key));
    }
    // Here stands where the free pages begin: reading doesn't ask for them.
    WriteFile(file, ReadFile(file).value().replace(32, 4, "\x01\xff\xff\xff"));
    {
        Preferences store(file);
        EXPECT_EQ(TakeErrors().size(), 0u);
        // A text this long needs new pages, so SQLite turns to the free ones and meets the damage
        // only now. Flush still succeeds, because the file is written anew with coins in it.
        store.SetString("long", std::string(100'000, 'x'));
        EXPECT_TRUE(store.Flush());
        EXPECT_EQ(TakeErrors().size(), 1u);
    }
    Preferences store(file);
    EXPECT_EQ(store.GetInt("coins"), 250);
    EXPECT_EQ(store.GetString("long").size(), 100'000u);
}

TEST_F(PreferencesTest, BelongToOneGameUntilItsProcessEnds) {
    int channel[2];
    ASSERT_EQ(pipe(channel), 0);
    const pid_t other = fork();
    if (other == 0) {
        const FolderLock lock(folder);
        const bool isHeld = lock.IsHeld();
        // The byte tells the parent that the lock has been tried, so it can't get there first.
        // Then the child sleeps, holding the lock until it is killed.
        if (write(channel[1], &isHeld, sizeof(isHeld)) > 0) pause();
        _exit(1);
    }
    bool isHeld = false;
    ASSERT_EQ(read(channel[0], &isHeld, sizeof(isHeld)), ssize_t(sizeof(isHeld)));
    EXPECT_TRUE(isHeld);
    EXPECT_FALSE(FolderLock(folder).IsHeld());
    std::thread end([other] {
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
        kill(other, SIGKILL);
    });
    // The kill comes after about 100 ms, so the lock has to wait for its holder instead of giving
    // up at once.
    EXPECT_TRUE(FolderLock(folder).IsHeld()) << "the next game begins while the last one ends";
    end.join();
    waitpid(other, nullptr, 0);
    EXPECT_THROW(FolderLock(folder / "missing"), fs::filesystem_error);
}

// Another program that has the file open too.
class OtherProgram {
public:
    explicit OtherProgram(const fs::path& file) { sqlite3_open(file.c_str(), &database); }
    ~OtherProgram() { sqlite3_close(database); }
    // A failed ASSERT leaves this method but not the test that called it.
    void Run(const char* sql) { ASSERT_EQ(sqlite3_exec(database, sql, nullptr, nullptr, nullptr), SQLITE_OK) << sql; }

private:
    sqlite3* database = nullptr;
};

TEST_F(PreferencesTest, KeepTheirChangesWhileTheFileIsInUse) {
    Preferences store(file);
    OtherProgram other(file);
    // Takes the write lock, so the flushes fail. Their change stays pending and the failure is
    // reported once, not twice; after COMMIT the same change is written.
    other.Run("BEGIN IMMEDIATE");
    store.SetInt("coins", 2);
    EXPECT_FALSE(store.Flush());
    EXPECT_FALSE(store.Flush());
    EXPECT_EQ(TakeErrors().size(), 1u);
    other.Run("COMMIT");
    EXPECT_TRUE(store.Flush());
    EXPECT_EQ(Preferences(file).GetInt("coins"), 2);
}

TEST_F(PreferencesTest, AreNotTakenForDamagedWhenTheFileIsInUse) {
    Preferences(file).SetInt("coins", 5);
    {
        OtherProgram other(file);
        // Exclusive keeps readers out as well. The store must throw here and not treat the file as
        // damaged, or the 5 would be set aside with it.
        other.Run("PRAGMA locking_mode=EXCLUSIVE; BEGIN EXCLUSIVE");
        EXPECT_THROW(Preferences{file}, std::runtime_error);
    }
    EXPECT_EQ(Preferences(file).GetInt("coins"), 5);
}

// Every frame writes its number under many keys. Whenever the process is killed, all of
// them show the same frame, and none that was already reported is lost.
TEST_F(PreferencesTest, SurviveTheirProcessBeingKilled) {
    int reached = 0;
    for (int round = 0; round < 500; ++round) {
        int channel[2];
        ASSERT_EQ(pipe(channel), 0);
        pid_t child = fork();
        if (child == 0) {
            Preferences store(file);
            for (int frame = reached + 1;; ++frame) {
                for (int key = 0; key < 20; ++key) store.SetInt("key" + std::to_string(key), frame);
                // The number is sent after its flush succeeded, so whatever the parent reads must
                // be in the file.
                if (!store.Flush() || write(channel[1], &frame, sizeof(frame)) != sizeof(frame)) _exit(1);
            }
        }
        // While the parent held this end open, reading would never come to an end after the
        // child's death.
        close(channel[1]);
        // Waits for one to seven new frames, depending on the round. The pause of 0 to 399
        // microseconds then moves the kill to different points of a write.
        int reported = 0, frame;
        while (reported < reached + 1 + round % 7 && read(channel[0], &frame, sizeof(frame)) > 0) reported = frame;
        usleep(useconds_t(round * 37 % 400));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        while (read(channel[0], &frame, sizeof(frame)) > 0) reported = frame;
        close(channel[0]);

        Preferences store(file);
        reached = store.GetInt("key0");
        // The file may be ahead of the report, when the kill falls between flush and write.
        ASSERT_GE(reached, reported);
        for (int key = 1; key < 20; ++key) ASSERT_EQ(store.GetInt("key" + std::to_string(key)), reached);
    }
    // Each round saves at least one new frame, so 500 rounds reach 500.
    EXPECT_GE(reached, 500);
}

}  // namespace
