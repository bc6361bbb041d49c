#include "tools/atlas/atlas.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/draw/packed_picture.h"

namespace {

int Whole(Json& sprite, const char* member) { return int(sprite[member].Whole()); }

std::vector<double> List(Json& sprite, const char* member) {
    std::vector<double> numbers;
    for (const Json& number : sprite[member].As<Json::Array>()) numbers.push_back(number.Number());
    return numbers;
}

}  // namespace

TEST(Atlas, KeepsEveryPictureWholeWithItsOwnColourAroundIt) {
    std::vector<Atlas::Picture> pictures;
    for (int i = 0; i < 40; ++i) {
        Image image(5 + i * 7 % 30, 5 + i * 11 % 30, {uint8_t(i + 1), 0, 0, 255});
        pictures.push_back({std::to_string(i), image, "<svg"});
    }
    pictures.push_back({"larger than a sheet", Image(150, 20, {200, 0, 0, 255}), "<svg"});
    Atlas atlas;
    atlas.Add({{"before", Image(9, 9), "<svg"}}, 128);
    atlas.Add(pictures, 128);
    atlas.sprites.erase(atlas.sprites.begin());

    ASSERT_EQ(atlas.sprites.size(), pictures.size());
    for (size_t i = 0; i < pictures.size(); ++i) {
        Json& sprite = atlas.sprites[i];
        const Image& sheet = atlas.sheets.at(size_t(Whole(sprite, "sheet")));
        int left = Whole(sprite, "x"), top = Whole(sprite, "y");
        ASSERT_EQ(Whole(sprite, "w"), pictures[i].image.width);
        ASSERT_EQ(Whole(sprite, "h"), pictures[i].image.height);
        for (int y = top - Atlas::Rim; y < top + pictures[i].image.height + Atlas::Rim; ++y)
            for (int x = left - Atlas::Rim; x < left + pictures[i].image.width + Atlas::Rim; ++x) {
                ASSERT_TRUE(x >= 0 && y >= 0 && x < sheet.width && y < sheet.height) << pictures[i].name;
                ASSERT_EQ(sheet.At(x, y).r, pictures[i].image.At(0, 0).r)
                    << pictures[i].name << " at " << x << ", " << y;
            }
    }
}

// Smoothing mixes what is beside an edge into it, also where the picture is drawn smaller.
TEST(Atlas, LeavesNoDarkRimAroundPictures) {
    const Color32 paper{250, 240, 230, 255}, barely{9, 9, 9, 1};
    Image image(40, 40);
    for (int y = 12; y < 28; ++y)
        for (int x = 12; x < 28; ++x) image.At(x, y) = x == 12 ? barely : paper;
    Atlas atlas;
    atlas.Add({{"card", image, "<svg"}}, 64);
    Image sized = atlas.sheets[0];
    for (int size = 0; size < PackedPicture::Sizes; ++size, sized = sized.Halved()) {
        const int edge = (Atlas::Rim + 12) >> size;
        EXPECT_EQ(sized.At(edge - 1, edge + 1).a, 0) << size;
        EXPECT_EQ(sized.At(edge - 1, edge + 1).r, paper.r) << size;
    }
}

TEST(Atlas, PassesOnWhatThePictureSaysOfItself) {
    Atlas atlas;
    atlas.Add(
        {{"button", Image(9, 9), "<svg width=\"9\" data-border=\"1 2 3 4\" data-pivot=\"0.5 0\" data-ppu=\"128\""},
         {"plain", Image(9, 9), "<svg width=\"9\""}},
        64);
    EXPECT_EQ(List(atlas.sprites[0], "border"), (std::vector<double>{1, 2, 3, 4}));
    EXPECT_EQ(List(atlas.sprites[0], "pivot"), (std::vector<double>{0.5, 0}));
    EXPECT_EQ(atlas.sprites[0]["pixelsPerUnit"].Number(), 128);
    EXPECT_EQ(List(atlas.sprites[1], "border"), (std::vector<double>{0, 0, 0, 0}));
    EXPECT_EQ(List(atlas.sprites[1], "pivot"), (std::vector<double>{0.5, 0.5}));
    EXPECT_EQ(atlas.sprites[1]["pixelsPerUnit"].Number(), 100);
    EXPECT_THROW(atlas.Add({{"half said", Image(9, 9), "<svg data-border=\"12\""}}, 64), std::runtime_error);
}

TEST(Atlas, LaysTogetherWhatIsSeenTogether) {
    std::vector<Atlas::Picture> pictures;
    for (const char* name : {"arenas/isle", "castle/door", "events/owls/owl", "icons/coin", "screens/sky", "ui/plate",
                             "units/bard_head", "units/bard_leg", "units/rope"}) {
        const bool isLarge = std::set<std::string>{"arenas/isle", "screens/sky"}.contains(name);
        pictures.push_back({name, isLarge ? Image(500, 400) : Image(9, 9), "<svg"});
    }
    std::vector<std::string> groups;
    for (const auto& group : Grouped(pictures, {{"ui", "icons"}, {"castle", "events", "screens"}})) {
        groups.emplace_back();
        for (const Atlas::Picture& picture : group) groups.back() += picture.name + " ";
    }
    EXPECT_EQ(groups,
              (std::vector<std::string>{"icons/coin ui/plate ", "castle/door ", "screens/sky ", "events/owls/owl ",
                                        "units/bard_head units/bard_leg ", "units/rope ", "arenas/isle "}));
}
