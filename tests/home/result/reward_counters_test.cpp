// How the rewards out of chests are counted up.
#include "home/result/reward_counters.h"

#include "engine/ui/label.h"
#include "engine/ui/ui_rect.h"
#include "tests/core/game_world.h"

namespace {

TEST_F(GameWorld, ARewardIsCountedOnFromTheNumberOnDisplay) {
    auto coins = SceneObject::Create("Coins")->Add<RewardCounter>();
    auto field = SceneObject::Create("Count");
    field->Add<UiRect>();
    coins->countField = field->Add<Label>();
    coins->ResetCount();
    EXPECT_EQ(coins->countField->Text(), "+0");
    coins->AddPieces(1500);
    Frames(64);
    EXPECT_EQ(coins->countField->Text(), "+1,500");

    coins->AddPieces(300);
    EXPECT_EQ(coins->countField->Text(), "+1,500");
    Frames(64);
    EXPECT_EQ(coins->countField->Text(), "+1,800");
}

}  // namespace
