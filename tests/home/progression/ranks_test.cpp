// The rank on the menu: it counts from border to border, and rests where the trophies are.
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "home/progression/arenas/menu_rank_handler.h"
#include "home/progression/arenas/rank_screen.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/arenas/rank_controller.h"
#include "player/catalogue/so_holder.h"
#include "tests/core/game_world.h"

namespace {

class Ranks : public GameWorld {
protected:
    Ranks() {
        Start<SOHolder, ArenaProgressionController, RankController>([](SceneObject& controllers) {
            auto& table = controllers.GetInChildren<RankController>()->ranks;
            for (int ceiling : {100, 300, 600})
                table.push_back({.rankName_LOC = "rank_recruit", .trophiesNeededToRankUp = ceiling});
        });
        badge->progressFill = Element<Slider>();
        badge->rankPicture = Element<ImageView>();
        badge->rankNameField = Element<Label>();
        badge->trophiesField = Element<Label>();
    }
    template <class T>
    static Ref<T> Element() {
        auto object = SceneObject::Create("Element");
        object->Add<UiRect>();
        return object->Add<T>();
    }
    Ref<MenuRankHandler> badge = SceneObject::Create("Badge")->Add<MenuRankHandler>();
};

struct Way {
    int from, to, seconds;  // a second for each rank that is touched
    int rank;
    float fill;
};

TEST_F(Ranks, CountThroughEveryRankOnTheWay) {
    for (const Way& way : {Way{80, 130, 2, 1, 0.15f},
                           {50, 700, 3, 2, 1},
                           {130, 80, 2, 0, 0.8f},
                           {150, 100, 1, 1, 0},
                           {40, -30, 1, 0, 0},
                           {30, 30, 0, 0, 0.3f},
                           {650, 700, 1, 2, 1}}) {
        badge->Init(way.from);
        badge->ChangeTrophies(way.to - way.from);
        EXPECT_EQ(badge->IsCounting(), way.seconds > 0);
        if (way.seconds > 0) {
            Frames(way.seconds * 20 - 2, 0.05);
            EXPECT_TRUE(badge->IsCounting()) << way.from << " to " << way.to;
            Frames(6, 0.05);
        }
        EXPECT_FALSE(badge->IsCounting()) << way.from << " to " << way.to;
        EXPECT_EQ(badge->Trophies(), std::max(way.to, 0));
        EXPECT_EQ(badge->RankIndex(), way.rank) << way.to;
        EXPECT_NEAR(badge->progressFill->Value(), way.fill, 1e-4f) << way.to;
    }
}

TEST_F(Ranks, ShowThePlaceBeforeTheLastBattleFirst) {
    ArenaProgressionController::Instance()->SetActiveArenaProgressConclusionDataInSession(
        ArenaProgressConclusionData({0, 60, 90, false, 0}));
    badge->Init(90);
    EXPECT_EQ(badge->Trophies(), 60);
}

TEST_F(Ranks, AreHeldSeveralTimes) {
    RankData knight{.rankName_LOC = "rank_knight"};
    const std::string once = knight.Title();
    knight.grade = 3;
    EXPECT_EQ(knight.Title(), once + " III");
}

// The screen of a new rank has a bar of its own.
TEST_F(Ranks, TurnIntoOneAnother) {
    auto screen = SceneObject::Create("Screen")->Add<RankScreen>();
    screen->rankFill = Element<Slider>();
    for (Ref<Label>* field : {&screen->rankInfoText, &screen->menuRankTrophiesText}) *field = Element<Label>();
    screen->rankIcon = Element<ImageView>();
    for (const Way& way :
         {Way{80, 150, 2, 1, 0.25f}, {150, 80, 2, 0, 0.8f}, {20, 40, 1, 0, 0.4f}, {50, 50, 1, 0, 0.5f}}) {
        screen->ShowCurrentRankData(way.from, way.to);
        Frames(way.seconds * 12, 0.05);
        EXPECT_EQ(screen->menuRankTrophiesText->Text(), std::to_string(way.to));
        EXPECT_NEAR(screen->rankFill->Value(), way.fill, 1e-4f) << way.to;
    }
}

}  // namespace
