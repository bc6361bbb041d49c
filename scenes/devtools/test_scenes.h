#pragma once
#include <string_view>
#include <vector>

// A scene in which developers try out one thing by itself: `./play --try NAME`. The game never loads it.
struct TestScene {
    const char *name, *words;
    void (*build)();

    static const std::vector<TestScene>& All();
    // Throws std::invalid_argument when there is none of this name.
    static const TestScene& Find(std::string_view name);

    void Define() const;
};
