#pragma once
#include <cstddef>
#include <cstdlib>
#include <memory>

// Memory that the system has handed over already. It does so page by page at the first touch, which takes longer than
// to fill a picture; so whoever needs much of it soon touches it bit by bit before, and gives it back: the next one who
// asks for as much, such as a driver that draws with the processor, gets this.
class WarmMemory {
public:
    explicit WarmMemory(size_t bytes);

    // Touches a little more; false when all is warm.
    bool Touch();

private:
    struct Free {
        void operator()(char* memory) const { std::free(memory); }
    };
    std::unique_ptr<char, Free> memory;
    size_t bytes, touched = 0;
};
