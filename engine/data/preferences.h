#pragma once
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <variant>

#include "engine/object/event.h"

// What the device remembers from one start to the next: small values under plain keys, in a
// database in the player's folder. Changes are read back at once and reach the disk
// together, as one transaction at the end of the frame: whatever kills the process, each
// frame is there whole or not at all. A store that turns out to be damaged is put aside, and
// a new one begins.
class Preferences {
public:
    // Opens the store, or makes it. Throws when the file can't be had, as when another program
    // keeps it to itself.
    explicit Preferences(std::string file);
    ~Preferences();

    // The store in the player's folder, written at the end of every frame.
    static Preferences& Device();
    // Comes just before that: whoever keeps much in one text writes it once.
    static inline Event<> onWriting;
    // Closes it, as the end of the process does.
    static void CloseDevice();
    // For a folder that nobody can write to: the store is in memory alone.
    static void KeepNothing();

    // A value of another type counts as absent.
    int GetInt(std::string_view key, int absent = 0) const;
    float GetFloat(std::string_view key, float absent = 0) const;
    std::string GetString(std::string_view key, std::string_view absent = "") const;
    void SetInt(std::string_view key, int value);
    void SetFloat(std::string_view key, float value);
    void SetString(std::string_view key, std::string_view value);

    bool Has(std::string_view key) const;
    void Delete(std::string_view key);
    void DeleteAll();

    // Brings the changes to the disk now. False if that failed; they are kept and tried again.
    bool Flush();
    // Whether the last attempt failed: what is changed now is lost when the process ends.
    bool IsStuck() const { return isStuck; }

private:
    using Value = std::variant<int, float, std::string>;
    struct Database;

    void Set(std::string_view key, Value value);
    void Read();
    void Write();
    void PutAside(const char* reason);

    std::unique_ptr<Database> database;
    std::map<std::string, Value, std::less<>> values;
    std::set<std::string, std::less<>> changed;
    bool isStuck = false;
    const std::string file;
};
