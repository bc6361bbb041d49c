#pragma once
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/base/log.h"
#include "engine/math/random.h"
#include "engine/object/component.h"
#include "engine/object/frame.h"
#include "engine/object/scene.h"

// A world that begins empty and must leave no error in the log behind. Its luck is always the same;
// --gtest_random_seed=7 plays with another one.
class WorldTest : public testing::Test {
protected:
    WorldTest() {
        for (auto* chance : {&Random::Shared(), &Random::ForTheEye()})
            chance->Seed(uint64_t(GTEST_FLAG_GET(random_seed)));
        former = Log::Listen([this](Log::Level level, std::string_view text) {
            if (level == Log::Level::Error) errors.emplace_back(text);
        });
    }
    ~WorldTest() override {
        Frame::Reset();
        Log::Listen(former);
        EXPECT_EQ(errors, std::vector<std::string>{});
    }

    static void Frames(int count, double seconds = 1 / 64.) {
        for (int i = 0; i < count; ++i) Frame::Run(seconds);
    }
    std::vector<std::string> TakeErrors() { return std::exchange(errors, {}); }

private:
    std::vector<std::string> errors;
    Log::Listener former;
};
