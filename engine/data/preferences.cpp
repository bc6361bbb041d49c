/*
 * Keeps all values in a map in memory and mirrors them in an SQLite table. Reading the store fills
 * the map once; after that the getters ask only the map, and the setters change it and note the
 * key in `changed`. Flush() writes the noted keys as one transaction and forgets them only when
 * that succeeded. Damage found while opening or writing moves the file away and starts a new one,
 * while other errors leave the file in place.
 */
#include "engine/data/preferences.h"

#include <sqlite3.h>

#include <filesystem>
#include <stdexcept>
#include <utility>

#include "engine/base/log.h"
#include "engine/data/on_disk.h"
#include "engine/data/paths.h"
#include "engine/object/frame.h"
#include "engine/object/waits.h"

namespace {

// The file holds no store of ours, or a broken one.
struct Damaged : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The type thrown decides what happens to the file: Damaged makes the callers put it aside, a
// plain runtime_error, as for a locked file or a full disk, leaves it alone.
[[noreturn]] void Fail(sqlite3* database) {
    int error = sqlite3_errcode(database);
    // Copied, since SQLite owns the text and the connection may be closed while the exception
    // travels.
    std::string message = sqlite3_errmsg(database);
    // A plain error is one in our own SQL: the tables are somebody else's.
    if (error == SQLITE_CORRUPT || error == SQLITE_NOTADB || error == SQLITE_ERROR) throw Damaged(message);
    throw std::runtime_error(message);
}

}  // namespace

struct Preferences::Database {
    explicit Database(const std::string& file) {
        sqlite3* opened = nullptr;
        int result = sqlite3_open(file.c_str(), &opened);
        // SQLite hands out a connection even when opening fails. Owned from here on, it is closed
        // on a throw too, and Fail() can still ask it for the error.
        owner.reset(opened);
        if (result != SQLITE_OK) Fail(opened);
        WaitForOthers(1000);
        // With this journal a killed process leaves only whole transactions behind.
        Run("PRAGMA journal_mode=WAL");
        Run("PRAGMA synchronous=NORMAL");
        // The value column has no type, so SQLite keeps whole numbers, floats and text as they
        // were bound, and Read() can tell them apart.
        Run("CREATE TABLE IF NOT EXISTS preferences (key TEXT PRIMARY KEY, value) WITHOUT ROWID");
    }

    void Run(const char* sql) {
        if (sqlite3_exec(Handle(), sql, nullptr, nullptr, nullptr) != SQLITE_OK) Fail(Handle());
    }
    // How long to be patient while another program holds the file.
    void WaitForOthers(int milliseconds) { sqlite3_busy_timeout(Handle(), milliseconds); }
    sqlite3* Handle() { return owner.get(); }

private:
    // sqlite3_close refuses while a statement is unfinished, so each Statement must be gone before
    // its Database.
    std::unique_ptr<sqlite3, decltype(&sqlite3_close)> owner{nullptr, sqlite3_close};
};

namespace {

// One prepared statement. Values are bound, never written into the text.
class Statement {
public:
    Statement(sqlite3* database, const char* sql) : database(database) {
        if (sqlite3_prepare_v2(database, sql, -1, &statement, nullptr) != SQLITE_OK) Fail(database);
    }
    ~Statement() { sqlite3_finalize(statement); }

    void Bind(int place, std::string_view text) {
        sqlite3_bind_text(statement, place, text.data(), int(text.size()), SQLITE_TRANSIENT);
    }
    void Bind(int place, int value) { sqlite3_bind_int(statement, place, value); }
    void Bind(int place, float value) { sqlite3_bind_double(statement, place, value); }

    // True while there is a row to read, false at the end; anything else, a busy file included,
    // throws.
    bool Step() {
        int result = sqlite3_step(statement);
        if (result != SQLITE_ROW && result != SQLITE_DONE) Fail(database);
        return result == SQLITE_ROW;
    }
    void Reset() { sqlite3_reset(statement); }
    sqlite3_stmt* Row() { return statement; }

private:
    sqlite3* database;
    sqlite3_stmt* statement = nullptr;
};

std::string ColumnText(sqlite3_stmt* row, int column) {
    return {reinterpret_cast<const char*>(sqlite3_column_text(row, column)), size_t(sqlite3_column_bytes(row, column))};
}

std::unique_ptr<Preferences> device;

}  // namespace

Preferences::Preferences(std::string where) : file(std::move(where)) {
    try {
        Read();
    } catch (const Damaged& e) {
        PutAside(e.what());
        Read();
    } catch (const std::exception& e) {
        throw std::runtime_error("The preferences in " + file + " can't be opened: " + e.what());
    }
}

// Since Read() the store doesn't wait for a lock. No later frame can try again here, so the last
// Flush() is given up to a second.
Preferences::~Preferences() {
    if (database) database->WaitForOthers(1000);
    Flush();
}

Preferences& Preferences::Device() {
    static bool isWrittenEachFrame = false;
    if (!device) device = std::make_unique<Preferences>(Paths::UserData() / "preferences.db");
    // The flag outlives CloseDevice(), so a store opened again doesn't register a second callback.
    if (!std::exchange(isWrittenEachFrame, true))
        Frame::At(Frame::Stage::End, [] {
            onWriting();
            if (device) device->Flush();
        });
    return *device;
}

Task<> OnDisk() {
    // Waits a frame before asking: IsStuck() tells of the last attempt, and would be false for a
    // change that hasn't been tried yet.
    do co_await NextFrame();
    while (Preferences::Device().IsStuck());
}

void Preferences::CloseDevice() {
    onWriting();
    device = nullptr;
}
void Preferences::KeepNothing() { device = std::make_unique<Preferences>(":memory:"); }

void Preferences::PutAside(const char* reason) {
    Log::Error("The preferences are damaged and begin anew: " + std::string(reason));
    // Closed before the files move. The journal files go along, because SQLite finds them by name
    // and would otherwise meet old ones beside the new store.
    database = nullptr;
    for (const char* part : {"", "-wal", "-shm"}) {
        std::error_code ignored;
        std::filesystem::rename(file + part, file + ".damaged" + part, ignored);
    }
}

void Preferences::Read() {
    values.clear();
    database = std::make_unique<Database>(file);
    Statement all(database->Handle(), "SELECT key, value FROM preferences");
    while (all.Step()) {
        std::string key = ColumnText(all.Row(), 0);
        int type = sqlite3_column_type(all.Row(), 1);
        if (type == SQLITE_INTEGER)
            values[key] = sqlite3_column_int(all.Row(), 1);
        else if (type == SQLITE_FLOAT)
            values[key] = float(sqlite3_column_double(all.Row(), 1));
        else
            values[key] = ColumnText(all.Row(), 1);
    }
    // From now on a frame would stand still meanwhile; the next one tries again.
    database->WaitForOthers(0);
}

int Preferences::GetInt(std::string_view key, int absent) const {
    auto found = values.find(key);
    const int* value = found == values.end() ? nullptr : std::get_if<int>(&found->second);
    return value ? *value : absent;
}

float Preferences::GetFloat(std::string_view key, float absent) const {
    auto found = values.find(key);
    const float* value = found == values.end() ? nullptr : std::get_if<float>(&found->second);
    return value ? *value : absent;
}

std::string Preferences::GetString(std::string_view key, std::string_view absent) const {
    auto found = values.find(key);
    const std::string* value = found == values.end() ? nullptr : std::get_if<std::string>(&found->second);
    return std::string(value ? std::string_view(*value) : absent);
}

bool Preferences::Has(std::string_view key) const { return values.contains(key); }

void Preferences::SetInt(std::string_view key, int value) { Set(key, value); }
void Preferences::SetFloat(std::string_view key, float value) { Set(key, value); }
void Preferences::SetString(std::string_view key, std::string_view value) { Set(key, std::string(value)); }

// An equal value of the same type costs no write. Only the key is noted, so three changes within a
// frame become one row with the last value.
void Preferences::Set(std::string_view key, Value value) {
    auto found = values.find(key);
    if (found != values.end() && found->second == value) return;
    values.insert_or_assign(std::string(key), std::move(value));
    changed.emplace(key);
}

void Preferences::Delete(std::string_view key) {
    auto found = values.find(key);
    if (found == values.end()) return;
    values.erase(found);
    // A key that is in `changed` but no longer in `values` is how Write() knows a deletion.
    changed.emplace(key);
}

void Preferences::DeleteAll() {
    for (const auto& [key, value] : values) changed.insert(key);
    values.clear();
}

bool Preferences::Flush() {
    if (changed.empty()) return true;
    try {
        try {
            Write();
        } catch (const Damaged& e) {
            // All that was in it is still known here.
            PutAside(e.what());
            // The new file is empty, so unchanged values must be written as well.
            for (const auto& [key, value] : values) changed.insert(key);
            Write();
        }
        changed.clear();
        isStuck = false;
    } catch (const std::exception& e) {
        // A transaction left open would make the next BEGIN fail. Where none was begun this fails
        // harmlessly, as its result isn't looked at; Run() would throw.
        if (database) sqlite3_exec(database->Handle(), "ROLLBACK", nullptr, nullptr, nullptr);
        // Once is enough: every frame tries again.
        if (!std::exchange(isStuck, true)) Log::Error("The preferences can't be written: " + std::string(e.what()));
    }
    if (!isStuck) onDiskChanged();
    return !isStuck;
}

void Preferences::Write() {
    if (!database) {
        database = std::make_unique<Database>(file);
        database->WaitForOthers(0);
    }
    // Takes the write lock at once, so a file held by another program fails here and not halfway
    // through the keys.
    database->Run("BEGIN IMMEDIATE");
    Statement put(database->Handle(), "INSERT OR REPLACE INTO preferences VALUES (?1, ?2)");
    Statement remove(database->Handle(), "DELETE FROM preferences WHERE key = ?1");
    for (const std::string& key : changed) {
        auto found = values.find(key);
        Statement& statement = found == values.end() ? remove : put;
        statement.Bind(1, key);
        if (found != values.end()) std::visit([&](const auto& value) { statement.Bind(2, value); }, found->second);
        statement.Step();
        // Without this the statement couldn't be bound again for the next key.
        statement.Reset();
    }
    database->Run("COMMIT");
}
