#include "engine/data/preferences.h"

#include <sqlite3.h>

#include <stdexcept>
#include <utility>

#include "engine/base/log.h"
#include "engine/data/paths.h"
#include "engine/object/frame.h"

struct Preferences::Database {
    explicit Database(const std::filesystem::path& file) {
        if (sqlite3_open(file.c_str(), &handle) != SQLITE_OK) Fail();
        sqlite3_busy_timeout(handle, 2000);
        // With this journal a killed process leaves only whole transactions behind.
        Run("PRAGMA journal_mode=WAL");
        Run("PRAGMA synchronous=NORMAL");
        Run("CREATE TABLE IF NOT EXISTS preferences (key TEXT PRIMARY KEY, value) WITHOUT ROWID");
    }
    ~Database() { sqlite3_close(handle); }

    void Run(const char* sql) {
        if (sqlite3_exec(handle, sql, nullptr, nullptr, nullptr) != SQLITE_OK) Fail();
    }
    [[noreturn]] void Fail() { throw std::runtime_error(sqlite3_errmsg(handle)); }

    sqlite3* handle = nullptr;
};

namespace {

// One prepared statement. Values are bound, never written into the text.
class Statement {
public:
    Statement(sqlite3* database, const char* sql) : database(database) {
        if (sqlite3_prepare_v2(database, sql, -1, &statement, nullptr) != SQLITE_OK) Fail();
    }
    ~Statement() { sqlite3_finalize(statement); }

    void Bind(int place, std::string_view text) {
        sqlite3_bind_text(statement, place, text.data(), int(text.size()), SQLITE_TRANSIENT);
    }
    void Bind(int place, int value) { sqlite3_bind_int(statement, place, value); }
    void Bind(int place, float value) { sqlite3_bind_double(statement, place, value); }

    bool Step() {
        int result = sqlite3_step(statement);
        if (result != SQLITE_ROW && result != SQLITE_DONE) Fail();
        return result == SQLITE_ROW;
    }
    void Reset() { sqlite3_reset(statement); }
    sqlite3_stmt* Row() { return statement; }

private:
    [[noreturn]] void Fail() { throw std::runtime_error(sqlite3_errmsg(database)); }

    sqlite3* database;
    sqlite3_stmt* statement = nullptr;
};

std::string ColumnText(sqlite3_stmt* row, int column) {
    return {reinterpret_cast<const char*>(sqlite3_column_text(row, column)), size_t(sqlite3_column_bytes(row, column))};
}

std::unique_ptr<Preferences> device;

}  // namespace

Preferences::Preferences(const std::filesystem::path& file) {
    try {
        database = std::make_unique<Database>(file);
        Load();
    } catch (const std::exception& e) {
        database = nullptr;
        values.clear();
        Log::Error("The preferences can't be read and begin anew: " + std::string(e.what()));
        for (const char* part : {"", "-wal", "-shm"}) {
            std::error_code ignored;
            std::filesystem::rename(file.string() + part, file.string() + ".damaged" + part, ignored);
        }
        database = std::make_unique<Database>(file);
    }
}

Preferences::~Preferences() { Flush(); }

Preferences& Preferences::Device() {
    static bool isWrittenEachFrame = false;
    if (!device) device = std::make_unique<Preferences>(Paths::UserData() / "preferences.db");
    if (!std::exchange(isWrittenEachFrame, true))
        Frame::At(Frame::Stage::End, [] {
            if (device) device->Flush();
        });
    return *device;
}

void Preferences::CloseDevice() { device = nullptr; }

void Preferences::Load() {
    Statement all(database->handle, "SELECT key, value FROM preferences");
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
    changed.emplace(key);
}

void Preferences::DeleteAll() {
    for (const auto& [key, value] : values) changed.insert(key);
    values.clear();
}

bool Preferences::Flush() {
    if (changed.empty()) return true;
    try {
        database->Run("BEGIN IMMEDIATE");
        Statement put(database->handle, "INSERT OR REPLACE INTO preferences VALUES (?1, ?2)");
        Statement remove(database->handle, "DELETE FROM preferences WHERE key = ?1");
        for (const std::string& key : changed) {
            auto found = values.find(key);
            Statement& statement = found == values.end() ? remove : put;
            statement.Bind(1, key);
            if (found != values.end()) std::visit([&](const auto& value) { statement.Bind(2, value); }, found->second);
            statement.Step();
            statement.Reset();
        }
        database->Run("COMMIT");
        changed.clear();
        return true;
    } catch (const std::exception& e) {
        Log::Error("The preferences can't be written: " + std::string(e.what()));
        if (!sqlite3_get_autocommit(database->handle)) database->Run("ROLLBACK");
        return false;
    }
}
