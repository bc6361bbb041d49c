#include "engine/base/class_state.h"

#include <gtest/gtest.h>

#include <atomic>
#include <string>
#include <vector>

namespace {

struct Statistics {
    static inline ClassState<int> battles{3};
    static inline ClassState<std::vector<std::string>> names;
    static inline ClassState<std::atomic<int>> immovable{5};
};

TEST(ClassState, StartsAnewWithTheProcess) {
    ++*Statistics::battles;
    Statistics::names->push_back("Knight");
    *Statistics::immovable = 0;
    {
        ClassState<int> gone{1};
        *gone = 2;
    }
    RestartProcess();
    EXPECT_EQ(*Statistics::battles, 3);
    EXPECT_TRUE(Statistics::names->empty());
    EXPECT_EQ(*Statistics::immovable, 5);
}

}  // namespace
