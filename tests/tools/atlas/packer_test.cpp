#include "tools/atlas/packer.h"

#include <gtest/gtest.h>

#include <random>

TEST(Packer, PutsEveryPictureInItsOwnPlace) {
    std::mt19937 chance(3);
    std::vector<PackedSize> sizes{{600, 600}};
    for (int i = 0; i < 300; ++i) sizes.push_back({int(chance() % 90) + 1, int(chance() % 90) + 1});
    auto places = Pack(sizes, 512);
    long area = 0;
    int sheets = 0;
    for (size_t i = 1; i < sizes.size(); ++i) {
        auto a = places[i];
        area += sizes[i].width * sizes[i].height;
        sheets = std::max(sheets, a.sheet);
        ASSERT_LE(a.x + sizes[i].width, 512);
        ASSERT_LE(a.y + sizes[i].height, 512);
        for (size_t k = 0; k < i; ++k) {
            auto b = places[k];
            bool isApart = a.sheet != b.sheet || a.x + sizes[i].width <= b.x || b.x + sizes[k].width <= a.x ||
                           a.y + sizes[i].height <= b.y || b.y + sizes[k].height <= a.y;
            ASSERT_TRUE(isApart) << i << " and " << k;
        }
    }
    EXPECT_GT(area, long(sheets) * 512 * 512 * 7 / 10);  // little is wasted
}
