#include "engine/data/assets.h"

#include "tests/engine/object/world.h"

namespace {

using AssetsTest = WorldTest;

TEST_F(AssetsTest, AreSharedWhileInUse) {
    static int loads = 0;
    Assets<std::string>::loader = [](const std::string& name) {
        ++loads;
        return name == "missing" ? nullptr : std::make_shared<std::string>(name);
    };
    auto first = Assets<std::string>::Load("click");
    EXPECT_EQ(Assets<std::string>::Load("click"), first);
    EXPECT_EQ(loads, 1);
    first = nullptr;
    auto later = Assets<std::string>::LoadLater("click");
    EXPECT_FALSE(later.IsDone());
    Frames(1);
    EXPECT_TRUE(later.IsDone());
    EXPECT_EQ(loads, 2);
    EXPECT_EQ(Assets<std::string>::Load("missing"), nullptr);
    EXPECT_EQ(TakeErrors().size(), 1u);
}

}  // namespace
