#pragma once
#include <atomic>
#include <cstddef>
#include <string_view>

// A number that stands for how something looks: all that it depends on is added.
class Likeness {
public:
    void Add(size_t value) { number = (number ^ value) * 1099511628211u; }
    void Add(const void* bytes, size_t count) {
        Add(std::hash<std::string_view>()({static_cast<const char*>(bytes), count}));
    }
    size_t Number() const { return number; }
    friend bool operator==(Likeness, Likeness) = default;

private:
    size_t number = 14695981039346656037u;
};

// Tells whether something is still as it was: with each change it gets a number that nothing has ever had. A copy keeps
// that of the original until it changes.
class Version {
public:
    void Change() { number = ++last; }
    size_t Number() const { return number; }

private:
    static inline std::atomic<size_t> last = 0;
    size_t number = ++last;
};
