#pragma once
#include <cstddef>
#include <cstdint>

// Who is still alive. Whatever a Ref can point to holds a slot in this table for as long
// as it lives; a slot that is used again has a new generation, so that an old reference
// never finds the newcomer.
struct LifeId {
    uint32_t slot = 0, generation = 0;
    friend bool operator==(LifeId, LifeId) = default;
};

class Lives {
public:
    static LifeId Begin();
    static void End(LifeId life);
    static bool IsAlive(LifeId life) { return generations[life.slot] == life.generation; }

private:
    static uint32_t firstGeneration[1];
    static uint32_t* generations;
};

// While an object tree is copied, this knows for each original where its copy lies. The
// copy constructors of Ref ask it, and so references inside the tree land on the copies.
class Copies {
public:
    struct Entry {
        std::ptrdiff_t shift = 0;  // from the original's address to the copy's
        LifeId life;
    };

    static bool InProgress() { return inProgress; }
    static void Note(LifeId original, Entry copy);
    // None for whatever lies outside the copied tree.
    static const Entry* Find(LifeId original);

    // The copying lasts as long as this lives.
    class Session {
    public:
        Session();
        ~Session();
        Session(const Session&) = delete;
    };

private:
    static inline bool inProgress = false;
};
